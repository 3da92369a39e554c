/*
 * Starts the system's opener for a page in a session of its own and remembers its process number.
 * reapBrowsers() later collects those that have ended, without waiting for the others.
 */
#include "engine/web/browser.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <vector>

#include "engine/base/log.h"

namespace engine {

namespace {
std::vector<pid_t> browsers;
}

bool startBrowser(const std::string& address) {
  // It gets nothing of ours: no open files or connections, no terminal that would end it with us.
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  for (int standard = 0; standard < 3; ++standard)
    posix_spawn_file_actions_addopen(&files, standard, "/dev/null", O_RDWR, 0);
  posix_spawn_file_actions_addclosefrom_np(&files, 3);
  posix_spawnattr_t attributes;
  posix_spawnattr_init(&attributes);
  posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);

  std::string opener = "xdg-open";
  // Copies, because the argument list takes pointers to characters that aren't const.
  std::string page = address;
  char* const arguments[] = {opener.data(), page.data(), nullptr};
  pid_t process = 0;
  const int result = posix_spawnp(&process, arguments[0], &files, &attributes, arguments, environ);
  posix_spawnattr_destroy(&attributes);
  posix_spawn_file_actions_destroy(&files);
  if (result != 0) {
    log::warn("There is no browser to open a page with");
    return false;
  }
  browsers.push_back(process);
  return true;
}

void reapBrowsers() {
  // waitpid() gives 0 while the process still runs. Its number means that it ended and -1 that
  // there is nothing to wait for; both take it off the list.
  std::erase_if(browsers, [](pid_t process) { return waitpid(process, nullptr, WNOHANG) != 0; });
}

}  // namespace engine
