// Opens windows of modules whose headers the caller can't include. Each window is registered for a record, a
// struct that contains its parameters. To open the window, pass such a record.
//
//   windowsByRecord.Register<MainMenuWindowSettings, MainMenuWindowController>();  // in the menu
//   ui::OpenFor(windows, MainMenuWindowSettings{.From = "st_game"});               // in any other module
#pragma once

#include <unordered_map>

#include "base/runtime.h"
#include "core/services/project_context.h"
#include "ui/windows/windows_manager.h"

namespace ui {

class WindowsByRecord {
 public:
  template <class Record, class Window>
  void Register() {
    if (Has<Record>())
      throw std::logic_error("Two windows are registered for " + core::TypeKey::Of<Record>().ShortName() +
                             ".");
    Replace<Record, Window>();
  }
  // Like Register, but replaces a window that is already registered for this record.
  template <class Record, class Window>
  void Replace() {
    _openers[core::TypeKey::Of<Record>()] = [](WindowsManager& windows, void* record, bool isPopup,
                                               WindowTransition transition) -> IWindowController* {
      return windows.Open<Window>(std::move(*static_cast<Record*>(record)), isPopup, std::move(transition));
    };
  }

  template <class Record>
  bool Has() const {
    return _openers.contains(core::TypeKey::Of<Record>());
  }

  // Returns null and logs a warning if no window is registered for this record.
  template <class Record>
  IWindowController* Open(WindowsManager& windows, Record record, bool isPopup = false,
                          WindowTransition transition = {}) const {
    const auto key = core::TypeKey::Of<Record>();
    const auto opener = _openers.find(key);
    if (opener != _openers.end()) return opener->second(windows, &record, isPopup, std::move(transition));
    base::LogWarning("WindowsByRecord.Open", "no window is registered for " + key.ShortName());
    return nullptr;
  }

 private:
  using Opener = IWindowController* (*)(WindowsManager&, void* record, bool isPopup, WindowTransition);
  std::unordered_map<core::TypeKey, Opener> _openers;
};

// Returns true if a window is registered for this record. If not, hide or disable the buttons that would open
// it.
template <class Record>
bool HasWindowFor() {
  const auto* registeredWindows = core::ProjectContext::GetInstance<WindowsByRecord>();
  return registeredWindows && registeredWindows->Has<Record>();
}

// Opens the window that is registered for this record in the running game.
template <class Record>
IWindowController* OpenFor(WindowsManager& windows, Record record, bool isPopup = false,
                           WindowTransition transition = {}) {
  const auto* registeredWindows = core::ProjectContext::GetInstance<WindowsByRecord>();
  return registeredWindows
             ? registeredWindows->Open(windows, std::move(record), isPopup, std::move(transition))
             : nullptr;
}

}  // namespace ui
