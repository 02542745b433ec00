#include "ui/windows/navigation_stack.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/motion/tween.h"

namespace ui {

namespace {
// A popup that is opened again while it still fades out must first be gone, or the end of that animation
// would close the new opening. The animations of popups are the target of their own tweens for this.
IWindowController* ControllerToOpen(const NavigationStack& stack, IControllersFactory& factory,
                                    const WindowType& type, bool isPopup) {
  if (IWindowController* stacked = stack.Find(type)) return stacked;
  IWindowController* controller = factory.GetController(type);
  engine::Node* view = isPopup && controller && !controller->IsShown() ? controller->GetView() : nullptr;
  auto* animation = view ? dynamic_cast<engine::Component*>(view->Get<IHideAnimation>()) : nullptr;
  if (!animation) return controller;
  animation->engine().GetTweens().CompleteAll(*animation);
  return factory.GetController(type);  // a new one, if that was a one-off
}
}  // namespace

IWindowController* NavigationStack::GetTop() const {
  return _top ? _top->controller.Get() : nullptr;
}

IWindowController* NavigationStack::Find(const WindowType& type) const {
  for (const EntryPtr& entry : _list)
    if (entry->controller && type.matches(*entry->controller)) return entry->controller.Get();
  return nullptr;
}

bool NavigationStack::IsOpened(const WindowType& type) const {
  return Find(type) != nullptr;
}

bool NavigationStack::IsOpened(std::string_view screenId) const {
  return std::ranges::any_of(_list, [&](const EntryPtr& entry) {
    return entry->controller && entry->controller->ScreenId() == screenId;
  });
}

std::vector<std::string> NavigationStack::ScreenIds() const {
  std::vector<std::string> ids;
  for (const EntryPtr& entry : _list)
    ids.push_back(entry->controller ? entry->controller->ScreenId() : entry->screenId);
  return ids;
}

IWindowController* NavigationStack::CurrentOrNew(Entry& entry) {
  if (!entry.controller) entry.controller = _factory.GetController(*entry.type);
  return entry.controller.Get();
}

void NavigationStack::Remove(const EntryPtr& entry) {
  std::erase(_list, entry);
}

void NavigationStack::Closed(const EntryPtr& entry) {
  const base::Ref<IWindowController> controller = entry->controller;
  if (!controller) return;
  if (WindowClosed) WindowClosed(*controller);
  if (!controller || !controller->IsOneOff()) return;
  for (const EntryPtr& each : _list)
    if (each->controller == controller) each->controller = nullptr;
  entry->controller = nullptr;
  _factory.UnloadController(*controller);
}

// While the old window still left, this one may have been closed again, or others opened over it.
void NavigationStack::ShowEntry(const EntryPtr& entry, bool playAnimation) {
  const auto place = std::ranges::find(_list, entry);
  if (place == _list.end()) return;
  const std::vector<EntryPtr> above(place + 1, _list.end());
  if (!std::ranges::all_of(above, &Entry::isPopup)) return;
  IWindowController* controller = CurrentOrNew(*entry);
  if (!controller) return;
  // Below a popup there may be windows of other managers, which nobody has told to rest. So it takes every
  // tap from its first frame, though its buttons answer only once it is subscribed.
  engine::Node* popup = entry->isPopup ? controller->GetView() : nullptr;
  if (auto* canvas = popup ? popup->Get<engine::Canvas>() : nullptr) canvas->SetTakesInput(true);
  controller->Show(playAnimation && above.empty(), [this, shown = base::Ref(controller)] {
    _isTransition = false;
    // One that was covered while it came in would take the back key from the window above it.
    if (shown && shown.Get() == GetTop()) shown->Subscribe();
  });
  for (const EntryPtr& popup : above)
    if (popup->controller && popup->controller->GetView()) popup->controller->GetView()->SetAsLastSibling();
}

void NavigationStack::HideThen(const EntryPtr& entry, Action onHidden) {
  IWindowController* controller = entry->controller.Get();
  if (!controller) return Run(onHidden);
  controller->Unsubscribe();
  controller->Hide(false, true, std::move(onHidden));
}

void NavigationStack::CloseAtOnce(const EntryPtr& entry) {
  if (!entry->controller) return;
  entry->controller->Unsubscribe();
  entry->controller->Hide(false, false, {});
  Closed(entry);
}

IWindowController* NavigationStack::Push(const WindowType& type, bool isPopup, WindowTransition transition) {
  IWindowController* controller = ControllerToOpen(*this, _factory, type, isPopup);
  return controller ? PushProper(type, *controller, isPopup, std::move(transition)) : nullptr;
}

IWindowController* NavigationStack::Push(const WindowType& type,
                                         const std::function<void(IWindowController&)>& open, bool isPopup,
                                         WindowTransition transition) {
  IWindowController* controller = ControllerToOpen(*this, _factory, type, isPopup);
  if (!controller) return nullptr;
  if (controller == GetTop()) return controller;
  open(*controller);
  return PushProper(type, *controller, isPopup, std::move(transition));
}

IWindowController* NavigationStack::PushProper(const WindowType& type, IWindowController& controller,
                                               bool isPopup, WindowTransition transition) {
  const auto entry = std::make_shared<Entry>(Entry{&controller, &type, isPopup, controller.ScreenId()});
  const EntryPtr old = std::exchange(_top, entry);
  _list.push_back(entry);
  _isTransition = true;

  if (transition && old) {
    IWindowController* covered = old->controller.Get();
    if (covered) covered->Unsubscribe();
    controller.Show(false, {});
    transition->Transition(covered ? covered->GetView() : nullptr, controller.GetView(),
                           [this, old, entry, isPopup, keep = transition] {
                             _isTransition = false;
                             if (old->controller) old->controller->Hide(isPopup, false, {});
                             if (!isPopup) Closed(old);
                             if (entry->controller) entry->controller->Subscribe();
                           });
    return &controller;
  }
  if (!old) {
    ShowEntry(entry, !transition);
    return &controller;
  }
  if (isPopup) {
    if (old->controller) {
      old->controller->Unsubscribe();
      old->controller->Hide(true, false, {});
    }
    ShowEntry(entry, true);
    return &controller;
  }
  // The new window waits below everything until the old one has gone.
  if (engine::Node* view = controller.GetView()) view->SetAsFirstSibling();
  HideThen(old, [this, old, entry] {
    Closed(old);
    ShowEntry(entry, true);
  });
  return &controller;
}

void NavigationStack::Return(const EntryPtr& old, const EntryPtr& next, const WindowTransition& transition) {
  if (transition) {
    IWindowController* shown = CurrentOrNew(*next);
    if (old->controller) old->controller->Unsubscribe();
    if (shown) shown->Show(false, {});
    transition->Transition(old->controller ? old->controller->GetView() : nullptr,
                           shown ? shown->GetView() : nullptr, [this, old, next, keep = transition] {
                             _isTransition = false;
                             if (old->controller) old->controller->Hide(false, false, {});
                             Closed(old);
                             if (next->controller) next->controller->Subscribe();
                           });
    return;
  }
  HideThen(old, [this, old, next] {
    Closed(old);
    ShowEntry(next, true);
  });
}

IWindowController* NavigationStack::Pop(WindowTransition transition, bool withOpenPrevious) {
  if (_isTransition) return nullptr;
  if (_list.size() <= 1 || !withOpenPrevious) {
    const EntryPtr old = std::exchange(_top, nullptr);
    if (!old) return nullptr;
    if (!_list.empty() && _list.back() == old) _list.pop_back();
    HideThen(old, [this, old] {
      _isTransition = false;
      Closed(old);
    });
    return nullptr;
  }

  if (!_top) return nullptr;
  const EntryPtr old = _top;
  _top = _list[_list.size() - 2];
  const EntryPtr next = _top;
  IWindowController* shown = CurrentOrNew(*next);
  _list.pop_back();
  _isTransition = true;
  if (transition || !old->isPopup) {
    Return(old, next, transition);
    return shown;
  }
  // The window below a pop-up was never hidden; it only takes input again.
  if (shown) shown->Show(false, {});
  HideThen(old, [this, old, next] {
    _isTransition = false;
    Closed(old);
    // Another popup may have covered it meanwhile.
    if (next->controller && next == _top) next->controller->Subscribe();
  });
  return shown;
}

IWindowController* NavigationStack::Pop(int count, WindowTransition transition) {
  const int size = static_cast<int>(_list.size());
  if (size < count || !_top) {
    base::LogError("NavigationStack.Pop",
                   base::Format("[NavigationStack] Pop with count error : count in list : {0}, count : {1}",
                                size, count));
    return nullptr;
  }
  const EntryPtr old = _top;
  _isTransition = true;
  const int keep = std::max(0, size - count - 1);
  for (int i = size - 2; i > keep; --i) {
    const EntryPtr entry = _list[static_cast<std::size_t>(i)];
    if (entry->controller && entry->controller != old->controller) CloseAtOnce(entry);
    Remove(entry);
  }
  _top = _list[_list.size() < 2 ? 0 : _list.size() - 2];
  const EntryPtr next = _top;
  if (next != old) Remove(old);
  Return(old, next, transition);
  return CurrentOrNew(*next);
}

IWindowController* NavigationStack::BackToSelectedWindow(const WindowType& type,
                                                         WindowTransition transition) {
  if (!_top) return nullptr;
  if (_top->controller && type.matches(*_top->controller))
    base::LogError("NavigationStack.BackToSelectedWindow", "Attempt to return to the top window");
  const auto isWanted = [&](const EntryPtr& entry) {
    return entry != _top && (entry->type == &type || (entry->controller && type.matches(*entry->controller)));
  };
  const auto found = std::find_if(_list.rbegin(), _list.rend(), isWanted);
  if (found == _list.rend()) {
    base::LogError("NavigationStack.BackToSelectedWindow", "No window in navigation stack");
    return nullptr;
  }
  const EntryPtr next = *found;
  const EntryPtr old = _top;
  _isTransition = true;
  while (_list.back() != next) {
    const EntryPtr entry = _list.back();
    if (entry != old) CloseAtOnce(entry);
    Remove(entry);
  }
  _top = next;
  IWindowController* stored = next->controller.Get();
  CurrentOrNew(*old);
  Return(old, next, transition);
  return stored;
}

bool NavigationStack::Close(const WindowType& type, bool withOpenPrevious) {
  if (_list.empty()) return false;
  const EntryPtr last = _list.back();
  if (last->type == &type || (last->controller && type.matches(*last->controller))) {
    Pop(WindowTransition(), withOpenPrevious);
    return true;
  }
  const auto isWanted = [&](const EntryPtr& entry) {
    return entry->controller && type.matches(*entry->controller);
  };
  const auto found = std::find_if(_list.rbegin(), _list.rend(), isWanted);
  if (found == _list.rend()) return false;
  const EntryPtr entry = *found;
  Remove(entry);
  HideThen(entry, [this, entry] { Closed(entry); });
  return true;
}

void NavigationStack::CloseAll() {
  while (!_list.empty()) {
    const EntryPtr last = _list.back();
    std::erase_if(_list, [&](const EntryPtr& entry) { return entry->type == last->type; });
    CloseAtOnce(last);
  }
  _top = nullptr;
  _isTransition = false;
}

void NavigationStack::UnloadNow(IWindowController& controller) {
  // Unloaded, it still exists until the frame ends, so listeners may look at it.
  controller.Unsubscribe();
  controller.Hide(false, false, {});
  controller.Unload();
  if (WindowClosed) WindowClosed(controller);
}

void NavigationStack::Unload(IWindowController& controller) {
  const auto isHeldBy = [&](const EntryPtr& entry) { return entry && entry->controller == &controller; };
  const bool isStacked = isHeldBy(_top) || std::any_of(_list.begin(), _list.end(), isHeldBy);
  if (!isStacked) return;
  if (isHeldBy(_top)) {
    // Its animation was to end the change; without it nobody could go back any more.
    _isTransition = false;
    _top = nullptr;
  }
  std::erase_if(_list, isHeldBy);
  UnloadNow(controller);
}

IWindowController* NavigationStack::ShowWhatIsLeft() {
  if (_top) return nullptr;
  while (!_list.empty() && !CurrentOrNew(*_list.back())) _list.pop_back();
  if (_list.empty()) return nullptr;
  _top = _list.back();
  ShowEntry(EntryPtr(_top), false);
  return GetTop();
}

void NavigationStack::Unload() {
  const auto list = std::exchange(_list, {});
  const EntryPtr top = std::exchange(_top, nullptr);
  _isTransition = false;
  if (top && top->controller) UnloadNow(*top->controller);
  for (const EntryPtr& entry : list)
    if (entry != top && entry->controller) UnloadNow(*entry->controller);
}

}  // namespace ui
