// Opens windows by name, mainly those that no button in the game opens, such as debug panels.
//
//   project.Get<ui::NamedWindows>().Add("trends_debug", [](ui::WindowsManager& windows) {
//     windows.Open<TrendsDebugWindow>();
//   });
#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <string>

namespace ui {

class WindowsManager;

class NamedWindows {
 public:
  using Opener = std::function<void(WindowsManager& windowsOfScene)>;

  void Add(const std::string& name, Opener opener) {
    if (!_openers.emplace(name, std::move(opener)).second)
      throw std::logic_error("Two windows are named " + name + ".");
  }
  const std::map<std::string, Opener, std::less<>>& All() const { return _openers; }

 private:
  std::map<std::string, Opener, std::less<>> _openers;
};

}  // namespace ui
