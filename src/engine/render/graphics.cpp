/*
 * Keeps the one SDL window and OpenGL context that drawing uses, and makes and frees things on the
 * graphics card. openWindow() tries for a real window; ready() makes a tiny hidden one off screen
 * if there is no context yet, so a window has to be asked for before the first ready(). CardObject
 * notes the number of the context beside the name it got there, which is how it knows later that
 * the name has died with its context. buildProgram() and CardObject::make() need a context that
 * exists.
 */
#include "engine/render/graphics.h"

#include <SDL2/SDL.h>
#include <epoxy/gl.h>

#include <cstdlib>
#include <string_view>
#include <utility>

#include "engine/base/log.h"
#include "engine/text/format.h"

namespace engine {

namespace graphics {

namespace {

SDL_Window* window = nullptr;
SDL_GLContext glContext = nullptr;
// Only goes up, so no two contexts share a number: after one is closed and another opened, things
// marked 1 no longer match 2.
uint32_t contextCount = 0;
bool impossible = false;  // tried in vain, and said so
std::string problem;

constexpr int kMajor = 3, kMinor = 3;  // of the OpenGL that drawing needs

// Holds for contexts created afterwards, not for one that exists.
void askFor(int major, int minor, int profile) {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, major);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, minor);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, profile);
}

// `driver`: one of SDL's, null for the one that suits the device.
bool startVideo(const char* driver) {
  // With this priority the hint also wins over an environment variable. It has no effect on video
  // that is already running.
  if (driver) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, driver, SDL_HINT_OVERRIDE);
  if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  // Comes after video has started, since SDL refuses these attributes without a video driver.
  askFor(kMajor, kMinor, SDL_GL_CONTEXT_PROFILE_CORE);
  // The driver stays loaded to the end: it may leave memory and threads behind that need its code.
  return SDL_GL_LoadLibrary(nullptr) == 0;
}

bool open(const std::string& title, int32_t width, int32_t height, uint32_t flags) {
  window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                            flags | SDL_WINDOW_OPENGL);
  if (window) glContext = SDL_GL_CreateContext(window);
  if (!glContext) {
    // Window and context are both set or both null; a window without a context would be left over
    // when ready() opens its own.
    if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    return false;
  }
  // Ahead of whatever the driver itself does at the end, and of statics that still hold things of the card.
  if (++contextCount == 1) std::atexit(close);
  return true;
}

// Without a display SDL may fall back to a driver that shows nothing.
bool showsWindows() {
  const char* driver = SDL_GetCurrentVideoDriver();
  return driver && std::string_view(driver) != "offscreen" && std::string_view(driver) != "dummy";
}

// What the driver calls itself; nothing when it can't draw at all.
std::string driverName() {
  // Asks for as little as possible, so that a driver too old for kMajor.kMinor can still tell its
  // name. startVideo() sets the real version again.
  askFor(1, 1, 0);
  SDL_Window* trial = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  SDL_GLContext context = trial ? SDL_GL_CreateContext(trial) : nullptr;
  std::string name;
  if (context) {
    const auto tell = [](GLenum what) {
      const GLubyte* text = glGetString(what);
      return std::string(text ? reinterpret_cast<const char*>(text) : "?");
    };
    name = fillIn("{0}, OpenGL {1}", tell(GL_RENDERER), tell(GL_VERSION));
    SDL_GL_DeleteContext(context);
  }
  if (trial) SDL_DestroyWindow(trial);
  return name;
}

bool openOffScreen() { return startVideo("offscreen") && open("", 16, 16, SDL_WINDOW_HIDDEN); }

}  // namespace

// Also null when a context exists already, even the one off screen. The window comes hidden, so
// the caller has to show it.
SDL_Window* openWindow(const std::string& title, int32_t width, int32_t height) {
  if (glContext) return nullptr;
  // SDL reads this when video starts, so it can't be set later.
  SDL_SetHint(SDL_HINT_WINDOWS_DPI_AWARENESS, "permonitorv2");
  if (startVideo(nullptr) && showsWindows() &&
      open(title, width, height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN))
    return window;
  // Fetched before driverName(), whose own SDL calls may replace the text of the error.
  const std::string why = showsWindows() ? SDL_GetError() : "there is no display";
  log::warn("No window can be opened: {0}", why);
  if (showsWindows()) {
    const std::string driver = driverName();
    problem = fillIn(
        "The graphics driver can't draw this game, which needs OpenGL {0}.{1}. A newer driver may "
        "help.\n\n{2}",
        kMajor, kMinor, driver.empty() ? why : driver);
  }
  // Video that keeps running would keep its driver; ready() could then not change to the one for
  // drawing off screen.
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return nullptr;
}

const std::string& driverProblem() { return problem; }

bool ready() {
  // A failure is final for drawing off screen: later calls neither try nor log again. After
  // close(), though, the next call opens a new context.
  if (glContext || impossible) return glContext;
  if (openOffScreen()) return true;
  impossible = true;
  log::warn("Nothing can be drawn: {0}", SDL_GetError());
  return false;
}

uint32_t context() { return glContext ? contextCount : 0; }

void close() {
  // Also runs at exit, perhaps after an earlier call, and then finds nothing to do.
  if (!glContext) return;
  SDL_GL_DeleteContext(std::exchange(glContext, nullptr));
  SDL_DestroyWindow(std::exchange(window, nullptr));
}

// A shader that fails is attached and marked for deletion like a good one, so buildProgram() gets
// rid of both by deleting the program.
static bool attach(uint32_t program, GLenum kind, const char* text) {
  const uint32_t shader = glCreateShader(kind);
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint compiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
  if (!compiled) {
    char why[1000] = "";
    glGetShaderInfoLog(shader, sizeof why, nullptr, why);
    log::error("The graphics driver refuses a shader: {0}", why);
  }
  glAttachShader(program, shader);
  glDeleteShader(shader);  // lives on as long as the program
  return compiled;
}

uint32_t buildProgram(const char* vertexShader, const char* fragmentShader) {
  const uint32_t program = glCreateProgram();
  GLint linked = 0;
  // If the vertex shader fails, the other one isn't compiled at all and linked stays 0.
  if (attach(program, GL_VERTEX_SHADER, vertexShader) &&
      attach(program, GL_FRAGMENT_SHADER, fragmentShader)) {
    glLinkProgram(program);
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
  }
  if (linked) return program;
  glDeleteProgram(program);
  return 0;
}

}  // namespace graphics

namespace {

struct Calls {
  void (*make)(GLsizei, GLuint*);
  void (*free)(GLsizei, const GLuint*);
};

Calls callsFor(CardObject::Kind kind) {
  switch (kind) {
    case CardObject::Kind::Texture: return {glGenTextures, glDeleteTextures};
    case CardObject::Kind::FrameBuffer: return {glGenFramebuffers, glDeleteFramebuffers};
    case CardObject::Kind::RenderBuffer: return {glGenRenderbuffers, glDeleteRenderbuffers};
    case CardObject::Kind::Buffer: return {glGenBuffers, glDeleteBuffers};
    case CardObject::Kind::VertexArray: return {glGenVertexArrays, glDeleteVertexArrays};
  }
  return {};
}

}  // namespace

uint32_t CardObject::make() {
  release();
  callsFor(kind_).make(1, &name_);
  context_ = graphics::context();
  return name_;
}

void CardObject::release() {
  // For a context that is gone name() gives 0 and nothing is freed: by now the same number may
  // belong to something else in the new context. The destructor relies on this too.
  if (const uint32_t old = name()) callsFor(kind_).free(1, &old);
  name_ = 0;
}

}  // namespace engine
