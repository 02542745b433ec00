#include "ui/windows/navigation_stack.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/motion/tween.h"

namespace ui {

namespace {
// If the popup's previous hide animation is still running, complete it first. Otherwise, the end of that
// animation would close the reopened popup. CompleteAll finds the animation's tweens because the animation
// component is their target.
IWindowController* ControllerToOpen(const NavigationStack& stack, IControllersFactory& factory,
                                    const WindowType& type, bool isPopup) {
  if (IWindowController* stacked = stack.Find(type)) return stacked;
  IWindowController* controller = factory.GetController(type);
  engine::Node* view = isPopup && controller && !controller->IsShown() ? controller->GetView() : nullptr;
  auto* animation = view ? dynamic_cast<engine::Component*>(view->Get<IHideAnimation>()) : nullptr;
  if (!animation) return controller;
  animation->engine().GetTweens().CompleteAll(*animation);
  // Completing the animation may have unloaded the old window, so get the controller again.
  return factory.GetController(type);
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

void NavigationStack::OnClosed(const EntryPtr& entry) {
  const base::Ref<IWindowController> controller = entry->controller;
  if (!controller) return;
  if (WindowClosed) WindowClosed(*controller);
  if (!controller || !controller->IsOneOff()) return;
  for (const EntryPtr& each : _list)
    if (each->controller == controller) each->controller = nullptr;
  entry->controller = nullptr;
  _factory.UnloadController(*controller);
}

// Shows the window of `entry` once the previous window has disappeared. Does nothing if the window of `entry`
// was closed in the meantime, or if another window that isn't a popup was opened above it.
void NavigationStack::ShowEntry(const EntryPtr& entry, bool playAnimation) {
  const auto position = std::ranges::find(_list, entry);
  if (position == _list.end()) return;
  const std::vector<EntryPtr> above(position + 1, _list.end());
  if (!std::ranges::all_of(above, &Entry::isPopup)) return;
  IWindowController* controller = CurrentOrNew(*entry);
  if (!controller) return;
  // Let the popup catch all taps from its first frame, because windows of other managers below it may still
  // accept input. The popup's own buttons only react once it is subscribed.
  engine::Node* popup = entry->isPopup ? controller->GetView() : nullptr;
  if (auto* canvas = popup ? popup->Get<engine::Canvas>() : nullptr) canvas->SetTakesInput(true);
  controller->Show(playAnimation && above.empty(), [this, shown = base::Ref(controller)] {
    _isInTransition = false;
    // Don't let this window accept input if another one was opened above it during the animation.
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

void NavigationStack::CloseWithoutAnimation(const EntryPtr& entry) {
  if (!entry->controller) return;
  entry->controller->Unsubscribe();
  entry->controller->Hide(false, false, {});
  OnClosed(entry);
}

IWindowController* NavigationStack::Push(const WindowType& type, bool isPopup, WindowTransition transition) {
  IWindowController* controller = ControllerToOpen(*this, _factory, type, isPopup);
  return controller ? PushController(type, *controller, isPopup, std::move(transition)) : nullptr;
}

IWindowController* NavigationStack::Push(const WindowType& type,
                                         const std::function<void(IWindowController&)>& open, bool isPopup,
                                         WindowTransition transition) {
  IWindowController* controller = ControllerToOpen(*this, _factory, type, isPopup);
  if (!controller) return nullptr;
  if (controller == GetTop()) return controller;
  open(*controller);
  return PushController(type, *controller, isPopup, std::move(transition));
}

IWindowController* NavigationStack::PushController(const WindowType& type, IWindowController& controller,
                                                   bool isPopup, WindowTransition transition) {
  const auto entry = std::make_shared<Entry>(Entry{&controller, &type, isPopup, controller.ScreenId()});
  const EntryPtr old = std::exchange(_top, entry);
  _list.push_back(entry);
  _isInTransition = true;

  if (transition && old) {
    IWindowController* covered = old->controller.Get();
    if (covered) covered->Unsubscribe();
    controller.Show(false, {});
    transition->Transition(covered ? covered->GetView() : nullptr, controller.GetView(),
                           [this, old, entry, isPopup, keep = transition] {
                             _isInTransition = false;
                             if (old->controller) old->controller->Hide(isPopup, false, {});
                             if (!isPopup) OnClosed(old);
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
  // Keep the new window behind all others until the old one has disappeared.
  if (engine::Node* view = controller.GetView()) view->SetAsFirstSibling();
  HideThen(old, [this, old, entry] {
    OnClosed(old);
    ShowEntry(entry, true);
  });
  return &controller;
}

void NavigationStack::ShowPrevious(const EntryPtr& old, const EntryPtr& next,
                                   const WindowTransition& transition) {
  if (transition) {
    IWindowController* shown = CurrentOrNew(*next);
    if (old->controller) old->controller->Unsubscribe();
    if (shown) shown->Show(false, {});
    transition->Transition(old->controller ? old->controller->GetView() : nullptr,
                           shown ? shown->GetView() : nullptr, [this, old, next, keep = transition] {
                             _isInTransition = false;
                             if (old->controller) old->controller->Hide(false, false, {});
                             OnClosed(old);
                             if (next->controller) next->controller->Subscribe();
                           });
    return;
  }
  HideThen(old, [this, old, next] {
    OnClosed(old);
    ShowEntry(next, true);
  });
}

IWindowController* NavigationStack::Pop(WindowTransition transition, bool withOpenPrevious) {
  if (_isInTransition) return nullptr;
  if (_list.size() <= 1 || !withOpenPrevious) {
    const EntryPtr old = std::exchange(_top, nullptr);
    if (!old) return nullptr;
    if (!_list.empty() && _list.back() == old) _list.pop_back();
    HideThen(old, [this, old] {
      _isInTransition = false;
      OnClosed(old);
    });
    return nullptr;
  }

  if (!_top) return nullptr;
  const EntryPtr old = _top;
  _top = _list[_list.size() - 2];
  const EntryPtr next = _top;
  IWindowController* shown = CurrentOrNew(*next);
  _list.pop_back();
  _isInTransition = true;
  if (transition || !old->isPopup) {
    ShowPrevious(old, next, transition);
    return shown;
  }
  // The window below a popup is still visible, so it only has to accept input again.
  if (shown) shown->Show(false, {});
  HideThen(old, [this, old, next] {
    _isInTransition = false;
    OnClosed(old);
    // Another popup may have been opened above this window in the meantime.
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
  _isInTransition = true;
  const int keep = std::max(0, size - count - 1);
  for (int i = size - 2; i > keep; --i) {
    const EntryPtr entry = _list[static_cast<std::size_t>(i)];
    if (entry->controller && entry->controller != old->controller) CloseWithoutAnimation(entry);
    Remove(entry);
  }
  _top = _list[_list.size() < 2 ? 0 : _list.size() - 2];
  const EntryPtr next = _top;
  if (next != old) Remove(old);
  ShowPrevious(old, next, transition);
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
  _isInTransition = true;
  while (_list.back() != next) {
    const EntryPtr entry = _list.back();
    if (entry != old) CloseWithoutAnimation(entry);
    Remove(entry);
  }
  _top = next;
  IWindowController* stored = next->controller.Get();
  CurrentOrNew(*old);
  ShowPrevious(old, next, transition);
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
  HideThen(entry, [this, entry] { OnClosed(entry); });
  return true;
}

void NavigationStack::CloseAll() {
  while (!_list.empty()) {
    const EntryPtr last = _list.back();
    std::erase_if(_list, [&](const EntryPtr& entry) { return entry->type == last->type; });
    CloseWithoutAnimation(last);
  }
  _top = nullptr;
  _isInTransition = false;
}

void NavigationStack::UnloadNow(IWindowController& controller) {
  // Report the window after unloading it. It still exists until the end of the frame, so subscribers of
  // WindowClosed can use it.
  controller.Unsubscribe();
  controller.Hide(false, false, {});
  controller.Unload();
  if (WindowClosed) WindowClosed(controller);
}

void NavigationStack::Unload(IWindowController& controller) {
  const auto refersToWindow = [&](const EntryPtr& entry) {
    return entry && entry->controller == &controller;
  };
  const bool isStacked = refersToWindow(_top) || std::any_of(_list.begin(), _list.end(), refersToWindow);
  if (!isStacked) return;
  if (refersToWindow(_top)) {
    // End the current transition: the unloaded window's animation can't do so any more, and Pop does nothing
    // during a transition.
    _isInTransition = false;
    _top = nullptr;
  }
  std::erase_if(_list, refersToWindow);
  UnloadNow(controller);
}

IWindowController* NavigationStack::ShowHighestRemaining() {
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
  _isInTransition = false;
  if (top && top->controller) UnloadNow(*top->controller);
  for (const EntryPtr& entry : list)
    if (entry != top && entry->controller) UnloadNow(*entry->controller);
}

}  // namespace ui
