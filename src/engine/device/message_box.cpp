#include "engine/device/message_box.h"

#include <SDL.h>

namespace engine {

bool ShowMessageBox(const std::string& title, const std::string& text) {
  return SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr) == 0;
}

}  // namespace engine
