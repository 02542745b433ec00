// Windows that a lower folder opens without knowing them. It declares the record that the window takes, and
// the folder of the window says once which window that is.
//
//   windowsByRecord.Register<MainMenuWindowSettings, MainMenuWindowController>();   // the menu's binder
//   ui::OpenFor(windows, MainMenuWindowSettings{.From = "st_game"});                // anybody below the menu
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
      throw std::logic_error("Two windows take a " + core::TypeKey::Of<Record>().ShortName() + ".");
    Replace<Record, Window>();
  }
  // In place of the window that takes this record, if there is one.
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

  // None, with a warning, while nobody has such a window.
  template <class Record>
  IWindowController* Open(WindowsManager& windows, Record record, bool isPopup = false,
                          WindowTransition transition = {}) const {
    const auto key = core::TypeKey::Of<Record>();
    const auto opener = _openers.find(key);
    if (opener != _openers.end()) return opener->second(windows, &record, isPopup, std::move(transition));
    base::LogWarning("WindowsByRecord.Open", "no window takes a " + key.ShortName());
    return nullptr;
  }

 private:
  using Opener = IWindowController* (*)(WindowsManager&, void* record, bool isPopup, WindowTransition);
  std::unordered_map<core::TypeKey, Opener> _openers;
};

// Whether the running game has a window for this record: what would open it is switched off without one.
template <class Record>
bool HasWindowFor() {
  const auto* known = core::ProjectContext::GetInstance<WindowsByRecord>();
  return known && known->Has<Record>();
}

// With the windows of the running game.
template <class Record>
IWindowController* OpenFor(WindowsManager& windows, Record record, bool isPopup = false,
                           WindowTransition transition = {}) {
  const auto* known = core::ProjectContext::GetInstance<WindowsByRecord>();
  return known ? known->Open(windows, std::move(record), isPopup, std::move(transition)) : nullptr;
}

}  // namespace ui
