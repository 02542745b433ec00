// The stack of open windows. A popup leaves the window below it visible, but blocks its input. Any other
// window hides the previous one, which stays in the stack so that the player can go back to it.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "ui/windows/window_type.h"

namespace ui {

// Creates and destroys windows. There is at most one window of each type.
class IControllersFactory {
 public:
  virtual ~IControllersFactory() = default;
  virtual IWindowController* GetController(const WindowType& type) = 0;
  virtual void UnloadController(IWindowController& controller) = 0;
};

class NavigationStack {
 public:
  explicit NavigationStack(IControllersFactory& factory) : _factory(factory) {}

  std::function<void(IWindowController&)> WindowClosed;

  IWindowController* GetTop() const;
  bool IsTopPopup() const { return _top && _top->isPopup; }
  bool IsOpened(const WindowType& type) const;
  bool IsOpened(std::string_view screenId) const;
  std::vector<std::string> ScreenIds() const;             // from bottom to top
  IWindowController* Find(const WindowType& type) const;  // the lowest matching one, or null

  // `open` can pass a value to the window before it is shown. If it is set and the window is already on top,
  // this function has no effect.
  IWindowController* Push(const WindowType& type, const std::function<void(IWindowController&)>& open,
                          bool isPopup, WindowTransition transition);
  IWindowController* Pop(WindowTransition transition, bool withOpenPrevious);
  IWindowController* Pop(int count, WindowTransition transition);
  IWindowController* BackToSelectedWindow(const WindowType& type, WindowTransition transition);
  bool Close(const WindowType& type, bool withOpenPrevious);
  void CloseAll();
  void Unload(IWindowController& controller);
  void Unload();
  // If the top window was removed and no other has taken its place, shows the highest window that is left in
  // the stack and returns it. Otherwise, returns null.
  IWindowController* ShowHighestRemaining();

 private:
  // A window in the stack. `controller` is null while a one-off window isn't loaded (see
  // IWindowController::IsOneOff).
  struct Entry {
    base::Ref<IWindowController> controller;
    const WindowType* type;
    bool isPopup;
    std::string screenId;  // kept here because `controller` may be null

    bool IsOfType(const WindowType& windowType) const;
    engine::Node* View() const;  // null if the window isn't loaded or has no view
  };
  using EntryPtr = std::shared_ptr<Entry>;
  enum class Appearance { Animated, Instant };

  IWindowController* GetControllerToOpen(const WindowType& type, bool isPopup);
  IWindowController* LoadIfNeeded(Entry& entry);
  void OnClosed(const EntryPtr& entry);
  void ShowEntry(const EntryPtr& entry, Appearance appearance);
  static void BringToFront(const std::vector<EntryPtr>& entriesFromBottomToTop);
  void ShowPopupOver(const Entry& coveredEntry, const EntryPtr& popupEntry);
  void CloseThenShow(const EntryPtr& closedEntry, const EntryPtr& nextEntry);
  void HideAndUnload(IWindowController& controller);
  // Hides and closes `oldEntry`, and shows `previousEntry`, which is already the new top window.
  void ShowPrevious(const EntryPtr& oldEntry, const EntryPtr& previousEntry,
                    const WindowTransition& transition);
  void SwitchWithTransition(const EntryPtr& oldEntry, const EntryPtr& newEntry, bool isNewPopup,
                            const WindowTransition& transition);
  void ClosePopupAbove(const EntryPtr& coveredEntry, const EntryPtr& popupEntry);
  void CloseTop();
  void CloseWithoutAnimation(const EntryPtr& entry);
  void HideWithAnimation(const EntryPtr& entry, Action onHidden);
  void RemoveEntry(const EntryPtr& entry);
  EntryPtr GetEntryBelowTop() const { return _list[_list.size() - 2]; }
  EntryPtr FindBelowTop(const WindowType& type) const;
  void RemoveEntriesAbove(const EntryPtr& entry, const EntryPtr& oldTop);

  IControllersFactory& _factory;
  std::vector<EntryPtr> _list;  // from bottom to top
  // The current window. If it was closed without showing the previous one, this is null until another window
  // is opened, and the windows in `_list` stay hidden.
  EntryPtr _top;
  bool _isInTransition = false;  // the player can't go back until the new top window has appeared
};

}  // namespace ui
