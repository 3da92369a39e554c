#pragma once
// The graphics card, for the drawing code alone: the context that drawing needs, and what lies on the card.
//
// All pictures that are drawn into have their rows from the top, like images from files: cameras turn y over.
// Colours on the card are multiplied by their opacity.

#include <cstdint>
#include <string>

struct SDL_Window;

namespace engine {

namespace graphics {

// A window that the program can draw into. Null where there is no display, or none that can draw.
SDL_Window* openWindow(const std::string& title, int32_t width, int32_t height);
// Why there is none though there is a display, for players; else nothing.
const std::string& driverProblem();
// Whether anything can be drawn. Without a window the first call makes a place to draw off screen.
bool ready();
uint32_t context();  // the number of the present one; 0 for none
void close();

// 0, with a line in the log, when the driver refuses it.
uint32_t buildProgram(const char* vertexShader, const char* fragmentShader);

}  // namespace graphics

// One thing on the graphics card. It reads as 0 once its context is gone; whoever needs it then makes it
// anew.
class CardObject {
 public:
  enum class Kind : uint8_t { Texture, FrameBuffer, RenderBuffer, Buffer, VertexArray };

  explicit CardObject(Kind kind) : kind_(kind) {}
  ~CardObject() { release(); }
  CardObject(const CardObject&) = delete;
  CardObject& operator=(const CardObject&) = delete;

  uint32_t name() const { return context_ == graphics::context() ? name_ : 0; }
  uint32_t make();  // in place of the old one
  void release();

 private:
  const Kind kind_;
  uint32_t name_ = 0;
  uint32_t context_ = 0;
};

}  // namespace engine
