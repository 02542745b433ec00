// Who is shown, covered and closed, and in which order. A window covered by a pop-up stays visible and only
// loses input; one covered by a full window is hidden and counts as closed, though its entry stays, so that
// going back rebuilds it. A window takes input only after its show animation has ended.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "ui/windows/window_type.h"

namespace ui {

// Makes and releases the controllers: one for each type.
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
  std::vector<std::string> ScreenIds() const;             // from the bottom up
  IWindowController* Find(const WindowType& type) const;  // from the bottom

  // `open` hands the window its value; it isn't called when that window is on top already.
  IWindowController* Push(const WindowType& type, bool isPopup, WindowTransition transition);
  IWindowController* Push(const WindowType& type, const std::function<void(IWindowController&)>& open,
                          bool isPopup, WindowTransition transition);
  IWindowController* Pop(WindowTransition transition, bool withOpenPrevious);
  IWindowController* Pop(int count, WindowTransition transition);
  IWindowController* BackToSelectedWindow(const WindowType& type, WindowTransition transition);
  bool Close(const WindowType& type, bool withOpenPrevious);
  void CloseAll();
  void Unload(IWindowController& controller);
  void Unload();
  // When nothing is on top, shows the highest window that is left and can be made. None otherwise.
  IWindowController* ShowWhatIsLeft();

 private:
  // One opening of a window. The controller is empty once a one-off window was unloaded.
  struct Entry {
    base::Ref<IWindowController> controller;
    const WindowType* type;
    bool isPopup;
    std::string screenId;  // at its opening, for the time without a controller
  };
  using EntryPtr = std::shared_ptr<Entry>;

  IWindowController* CurrentOrNew(Entry& entry);
  IWindowController* PushProper(const WindowType& type, IWindowController& controller, bool isPopup,
                                WindowTransition transition);
  void Closed(const EntryPtr& entry);
  void ShowEntry(const EntryPtr& entry, bool playAnimation);
  void UnloadNow(IWindowController& controller);
  // The last step of every navigation back: `old` goes, `next` is on top.
  void Return(const EntryPtr& old, const EntryPtr& next, const WindowTransition& transition);
  void CloseAtOnce(const EntryPtr& entry);
  void HideThen(const EntryPtr& entry, Action onHidden);
  void Remove(const EntryPtr& entry);

  IControllersFactory& _factory;
  std::vector<EntryPtr> _list;  // from the bottom up
  EntryPtr _top;
  bool _isTransition = false;
};

}  // namespace ui
