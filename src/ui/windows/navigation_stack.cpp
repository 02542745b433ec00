/*
 * Keeps the open windows in _list and the current one in _top, and moves between them by hiding
 * one window and showing another. Opening and going back first update _list and _top, then start
 * the animation. Callbacks at its end do the rest: they close the old window, show the next one
 * and let it accept input. Until then, _isInTransition makes the Pop without a count do nothing.
 * Several entries can share one window, because a window that is already open is reused, so
 * closing one entry can unload the window of another.
 */
#include "ui/windows/navigation_stack.h"

#include <algorithm>

#include "base/runtime.h"
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/motion/tween.h"

namespace ui {

namespace {
// The cast is needed to get from the animation interface to the component, which is what the
// tweens are looked up by. Does nothing if there is no view or the view has no hide animation.
void CompleteHideAnimation(const IWindowController& controller) {
  engine::Node* view = controller.GetView();
  auto* hideAnimation = view ? dynamic_cast<engine::Component*>(view->Get<IHideAnimation>()) : nullptr;
  if (hideAnimation) hideAnimation->engine().GetTweens().CompleteAll(*hideAnimation);
}

// Lets a popup block all taps from its first frame, so that they don't reach the windows below. The popup's
// own buttons react later.
void BlockTapsBelow(const IWindowController& popup) {
  engine::Node* view = popup.GetView();
  if (auto* canvas = view ? view->Get<engine::Canvas>() : nullptr) canvas->SetTakesInput(true);
}
}  // namespace

// An entry whose one-off window isn't loaded is still recognised by the type it was pushed with.
// That check compares addresses, so it needs the same WindowType object.
bool NavigationStack::Entry::IsOfType(const WindowType& windowType) const {
  return type == &windowType || (controller && windowType.matches(*controller));
}

engine::Node* NavigationStack::Entry::View() const {
  return controller ? controller->GetView() : nullptr;
}

IWindowController* NavigationStack::GetTop() const {
  return _top ? _top->controller.Get() : nullptr;
}

IWindowController* NavigationStack::Find(const WindowType& type) const {
  for (const EntryPtr& entry : _list)
    if (entry->controller && type.matches(*entry->controller)) return entry->controller.Get();
  return nullptr;
}

// A one-off window that was unloaded when another window replaced it doesn't count as open,
// although its entry is still in the stack. The same applies to the overload with a screen id.
bool NavigationStack::IsOpened(const WindowType& type) const {
  return Find(type) != nullptr;
}

bool NavigationStack::IsOpened(std::string_view screenId) const {
  return std::ranges::any_of(_list, [&](const EntryPtr& entry) {
    return entry->controller && entry->controller->ScreenId() == screenId;
  });
}

// Returns one id per entry. If the window isn't loaded, the id saved by Push is used.
std::vector<std::string> NavigationStack::ScreenIds() const {
  std::vector<std::string> ids;
  for (const EntryPtr& entry : _list)
    ids.push_back(entry->controller ? entry->controller->ScreenId() : entry->screenId);
  return ids;
}

// Returns the controller of the window to open. If the window is a popup whose hide animation is still
// running, completes the animation first, because its end would close the popup again.
IWindowController* NavigationStack::GetControllerToOpen(const WindowType& type, bool isPopup) {
  // Opening a window that is already in the stack adds a second entry for the same controller.
  if (IWindowController* openController = Find(type)) return openController;
  IWindowController* controller = _factory.GetController(type);
  const bool mayBeHiding = isPopup && controller && !controller->IsShown();
  if (!mayBeHiding) return controller;
  CompleteHideAnimation(*controller);
  // Completing the animation may have unloaded the old window, so get the controller again.
  return _factory.GetController(type);
}

// Gives an entry its window back after OnClosed has unloaded it. The result is null if the factory
// returns none.
IWindowController* NavigationStack::LoadIfNeeded(Entry& entry) {
  if (!entry.controller) entry.controller = _factory.GetController(*entry.type);
  return entry.controller.Get();
}

void NavigationStack::RemoveEntry(const EntryPtr& entry) {
  // `entry` must not be a reference to an element of _list, because erasing shifts the elements
  // while they are compared with it. Callers pass their own copy.
  std::erase(_list, entry);
}

// Runs after a window has been hidden, unless only a popup was opened above it. The entry may
// still be in _list, for example when Push opened another window, so WindowClosed doesn't mean
// that the player can't go back to this window.
void NavigationStack::OnClosed(const EntryPtr& entry) {
  // Keep a separate reference, because entry->controller is cleared below, before the window is
  // unloaded.
  const base::Ref<IWindowController> controller = entry->controller;
  if (!controller) return;
  if (WindowClosed) WindowClosed(*controller);
  // WindowClosed can run code that destroys the window, so check the reference again.
  if (!controller || !controller->IsOneOff()) return;
  // Entries that share the window must forget it too, so that LoadIfNeeded gets a new one for
  // them.
  for (const EntryPtr& otherEntry : _list)
    if (otherEntry->controller == controller) otherEntry->controller = nullptr;
  // The loop misses this entry if it has already left _list, as it has after CloseTop.
  entry->controller = nullptr;
  _factory.UnloadController(*controller);
}

// Shows the window of `entry`, unless it has been closed or a window that isn't a popup has been opened above
// it. This can happen while the previous window is still disappearing.
void NavigationStack::ShowEntry(const EntryPtr& entry, Appearance appearance) {
  const auto position = std::ranges::find(_list, entry);
  if (position == _list.end()) return;
  // This is a copy, because showing the window can run code that changes _list.
  const std::vector<EntryPtr> entriesAbove(position + 1, _list.end());
  // With [A, B, popup], B may be shown but A may not, because B covers it.
  const bool isVisible = std::ranges::all_of(entriesAbove, &Entry::isPopup);
  if (!isVisible) return;
  IWindowController* controller = LoadIfNeeded(*entry);
  if (!controller) return;
  if (entry->isPopup) BlockTapsBelow(*controller);
  // A window that appears below a popup is shown without an animation.
  const bool playAnimation = appearance == Appearance::Animated && entriesAbove.empty();
  controller->Show(playAnimation, [this, shownController = base::Ref(controller)] {
    _isInTransition = false;
    // Don't let this window accept input if another one was opened above it during the animation.
    if (shownController && shownController.Get() == GetTop()) shownController->Subscribe();
  });
  // Showing the window may have put it in front of the popups above it. Moving these to the end
  // from bottom to top restores their order.
  BringToFront(entriesAbove);
}

void NavigationStack::BringToFront(const std::vector<EntryPtr>& entriesFromBottomToTop) {
  for (const EntryPtr& entry : entriesFromBottomToTop)
    if (engine::Node* view = entry->View()) view->SetAsLastSibling();
}

void NavigationStack::HideWithAnimation(const EntryPtr& entry, Action onHidden) {
  IWindowController* controller = entry->controller.Get();
  // Callers continue in onHidden. CloseThenShow, for example, shows the next window there, so it
  // must run even if there is nothing to hide.
  if (!controller) return Run(onHidden);
  // Stop input before the animation starts, so that the player can't tap a window that is
  // disappearing.
  controller->Unsubscribe();
  const bool beforePopup = false;
  const bool playAnimation = true;
  controller->Hide(beforePopup, playAnimation, std::move(onHidden));
}

void NavigationStack::CloseThenShow(const EntryPtr& closedEntry, const EntryPtr& nextEntry) {
  HideWithAnimation(closedEntry, [this, closedEntry, nextEntry] {
    // Close before showing. If both entries share a one-off window, this unloads it and clears
    // both references, and ShowEntry then loads a new one.
    OnClosed(closedEntry);
    ShowEntry(nextEntry, Appearance::Animated);
  });
}

// Doesn't call OnClosed for the covered window, so even a one-off window stays loaded below the
// popup.
void NavigationStack::ShowPopupOver(const Entry& coveredEntry, const EntryPtr& popupEntry) {
  if (coveredEntry.controller) {
    coveredEntry.controller->Unsubscribe();
    const bool beforePopup = true;
    const bool playAnimation = false;
    coveredEntry.controller->Hide(beforePopup, playAnimation, {});
  }
  ShowEntry(popupEntry, Appearance::Animated);
}

// Leaves _list and _top as they are. Callers remove the entry themselves.
void NavigationStack::CloseWithoutAnimation(const EntryPtr& entry) {
  if (!entry->controller) return;
  entry->controller->Unsubscribe();
  HideInstantly(*entry->controller);
  OnClosed(entry);
}

// Returns null if the factory has no window for the type. The entry keeps a pointer to `type`, so
// `type` must live at least as long as the entry.
IWindowController* NavigationStack::Push(const WindowType& type,
                                         const std::function<void(IWindowController&)>& open, bool isPopup,
                                         WindowTransition transition) {
  IWindowController* controller = GetControllerToOpen(type, isPopup);
  if (!controller) return nullptr;
  if (open) {
    if (controller == GetTop()) return controller;
    open(*controller);
  }

  const auto newEntry = std::make_shared<Entry>(
      Entry{.controller = controller, .type = &type, .isPopup = isPopup, .screenId = controller->ScreenId()});
  const EntryPtr oldEntry = _top;
  // Update the stack before showing anything. ShowEntry ignores entries that aren't in _list, and
  // its callback only lets the window accept input if GetTop() returns it.
  _top = newEntry;
  _list.push_back(newEntry);
  _isInTransition = true;

  if (!oldEntry) {
    // Without an old window there is nothing to switch from, so a transition isn't played and the
    // window appears at once.
    ShowEntry(newEntry, transition ? Appearance::Instant : Appearance::Animated);
  } else if (transition) {
    SwitchWithTransition(oldEntry, newEntry, isPopup, transition);
  } else if (isPopup) {
    ShowPopupOver(*oldEntry, newEntry);
  } else {
    // Keep the new window behind all others until the old one has disappeared.
    if (engine::Node* view = controller->GetView()) view->SetAsFirstSibling();
    CloseThenShow(oldEntry, newEntry);
  }
  return controller;
}

// Both windows stay visible during the transition, and neither accepts input. Entries without a
// loaded window are skipped, so load them beforehand if they have to appear.
void NavigationStack::SwitchWithTransition(const EntryPtr& oldEntry, const EntryPtr& newEntry,
                                           bool isNewPopup, const WindowTransition& transition) {
  if (oldEntry->controller) oldEntry->controller->Unsubscribe();
  if (newEntry->controller) ShowInstantly(*newEntry->controller);
  // The callback holds a copy of the transition, so that it isn't destroyed before it has
  // finished.
  const auto onComplete = [this, oldEntry, newEntry, isNewPopup, keepsAlive = transition] {
    _isInTransition = false;
    const bool playAnimation = false;
    if (oldEntry->controller) oldEntry->controller->Hide(isNewPopup, playAnimation, {});
    // A window that is covered by a popup stays open, so it isn't closed here.
    if (!isNewPopup) OnClosed(oldEntry);
    if (newEntry->controller) newEntry->controller->Subscribe();
  };
  transition->Transition(oldEntry->View(), newEntry->View(), onComplete);
}

void NavigationStack::ShowPrevious(const EntryPtr& oldEntry, const EntryPtr& previousEntry,
                                   const WindowTransition& transition) {
  if (transition) {
    // The previous window may be a one-off window that was unloaded when it was covered.
    LoadIfNeeded(*previousEntry);
    // This is false even if the previous window is itself a popup, because the old window is
    // leaving the stack and has to be closed.
    constexpr bool IsNewPopup = false;
    return SwitchWithTransition(oldEntry, previousEntry, IsNewPopup, transition);
  }
  CloseThenShow(oldEntry, previousEntry);
}

void NavigationStack::CloseTop() {
  const EntryPtr oldEntry = _top;
  if (!oldEntry) return;
  // Clear _top before the animation. A window that is pushed in the meantime then doesn't treat
  // the disappearing one as the window to replace.
  _top = nullptr;
  if (!_list.empty() && _list.back() == oldEntry) _list.pop_back();
  HideWithAnimation(oldEntry, [this, oldEntry] {
    _isInTransition = false;
    OnClosed(oldEntry);
  });
}

// Returns the window that the player goes back to. The result is null if a transition is running
// or if no previous window is to be shown.
IWindowController* NavigationStack::Pop(WindowTransition transition, bool withOpenPrevious) {
  if (_isInTransition) return nullptr;
  if (_list.size() <= 1 || !withOpenPrevious) {
    CloseTop();
    return nullptr;
  }

  // _top is null if the last window was closed without showing the previous one. There is then no
  // window to go back from.
  if (!_top) return nullptr;
  const EntryPtr oldEntry = _top;
  // GetEntryBelowTop needs at least two entries, which the check above ensures, and the old top
  // must still be in _list. With [A, B, C], it returns B, and pop_back then leaves [A, B].
  _top = GetEntryBelowTop();
  const EntryPtr previousEntry = _top;
  IWindowController* previousController = LoadIfNeeded(*previousEntry);
  _list.pop_back();
  _isInTransition = true;
  if (oldEntry->isPopup && !transition)
    ClosePopupAbove(previousEntry, oldEntry);
  else
    ShowPrevious(oldEntry, previousEntry, transition);
  return previousController;
}

// The window below a popup normally stays visible, so it needs no animation when the popup closes.
void NavigationStack::ClosePopupAbove(const EntryPtr& coveredEntry, const EntryPtr& popupEntry) {
  // This only makes the window visible. It accepts input again once the popup has disappeared.
  if (coveredEntry->controller) ShowInstantly(*coveredEntry->controller);
  HideWithAnimation(popupEntry, [this, popupEntry, coveredEntry] {
    _isInTransition = false;
    OnClosed(popupEntry);
    // Another popup may have been opened above this window in the meantime.
    if (coveredEntry->controller && coveredEntry == _top) coveredEntry->controller->Subscribe();
  });
}

// Goes back by `count` windows with a single animation. With [A, B, C, D, E] and a count of 2,
// newTopIndex is 5 - 2 - 1 = 2, so D is closed without an animation, E is animated out and C
// becomes the top.
IWindowController* NavigationStack::Pop(int count, WindowTransition transition) {
  const int windowCount = static_cast<int>(_list.size());
  if (windowCount < count || !_top) {
    base::LogError("NavigationStack.Pop",
                   base::Format("[NavigationStack] Pop with count error : count in list : {0}, count : {1}",
                                windowCount, count));
    return nullptr;
  }
  const EntryPtr oldTop = _top;
  _isInTransition = true;
  // The bottom window always stays. With three windows and a count of 3, the result would be -1,
  // so it is raised to 0.
  const int newTopIndex = std::max(0, windowCount - count - 1);
  const int oldTopIndex = windowCount - 1;
  for (int i = oldTopIndex - 1; i > newTopIndex; --i) {
    const EntryPtr skippedEntry = _list[static_cast<std::size_t>(i)];
    // If a skipped entry shares the old top's window, only remove the entry. The window is still
    // needed for the hide animation, and ShowPrevious closes it afterwards.
    const bool sharesOldWindow = skippedEntry->controller == oldTop->controller;
    if (skippedEntry->controller && !sharesOldWindow) CloseWithoutAnimation(skippedEntry);
    RemoveEntry(skippedEntry);
  }
  // With a single window, the old and the new top are the same entry, which is hidden and then
  // shown again.
  const bool isOnlyWindow = _list.size() < 2;
  _top = isOnlyWindow ? _list.front() : GetEntryBelowTop();
  const EntryPtr newTop = _top;
  if (newTop != oldTop) RemoveEntry(oldTop);
  ShowPrevious(oldTop, newTop, transition);
  // Without a transition, ShowPrevious may not load the window until the old one has disappeared,
  // so load it now in order to return it.
  return LoadIfNeeded(*newTop);
}

// The old top window stays visible, so that the caller can hide it with an animation.
void NavigationStack::RemoveEntriesAbove(const EntryPtr& entry, const EntryPtr& oldTop) {
  // `entry` must be in _list. Otherwise, the loop would empty the list and then read its last
  // element.
  while (_list.back() != entry) {
    const EntryPtr entryAbove = _list.back();
    if (entryAbove != oldTop) CloseWithoutAnimation(entryAbove);
    RemoveEntry(entryAbove);
  }
}

// Searches from top to bottom, so the nearest entry is found. It also finds entries whose one-off
// window isn't loaded.
NavigationStack::EntryPtr NavigationStack::FindBelowTop(const WindowType& type) const {
  const auto isWanted = [&](const EntryPtr& entry) { return entry != _top && entry->IsOfType(type); };
  const auto position = std::find_if(_list.rbegin(), _list.rend(), isWanted);
  return position == _list.rend() ? nullptr : *position;
}

IWindowController* NavigationStack::BackToSelectedWindow(const WindowType& type,
                                                         WindowTransition transition) {
  if (!_top) return nullptr;
  const bool isAlreadyOnTop = _top->controller && type.matches(*_top->controller);
  if (isAlreadyOnTop)
    base::LogError("NavigationStack.BackToSelectedWindow", "Attempt to return to the top window");
  const EntryPtr wantedEntry = FindBelowTop(type);
  if (!wantedEntry) {
    base::LogError("NavigationStack.BackToSelectedWindow", "No window in navigation stack");
    return nullptr;
  }
  const EntryPtr oldEntry = _top;
  _isInTransition = true;
  // With [A, B, C, D] and B wanted, this closes C at once and only removes the entry of D, which
  // ShowPrevious then animates out.
  RemoveEntriesAbove(wantedEntry, oldEntry);
  _top = wantedEntry;
  IWindowController* wantedController = wantedEntry->controller.Get();
  // If another entry shared the old window, closing that entry may have unloaded it.
  LoadIfNeeded(*oldEntry);
  ShowPrevious(oldEntry, wantedEntry, transition);
  return wantedController;
}

// Closes the highest matching window. If it is the last entry, this works like Pop. If it is
// further down, only its entry is removed, and the top window keeps its place and its input.
bool NavigationStack::Close(const WindowType& type, bool withOpenPrevious) {
  if (_list.empty()) return false;
  if (_list.back()->IsOfType(type)) {
    const WindowTransition noTransition;
    Pop(noTransition, withOpenPrevious);
    return true;
  }
  // Only loaded windows match here, because the others have nothing to hide.
  const auto hasWindowOfType = [&](const EntryPtr& entry) {
    return entry->controller && type.matches(*entry->controller);
  };
  const auto position = std::find_if(_list.rbegin(), _list.rend(), hasWindowOfType);
  if (position == _list.rend()) return false;
  const EntryPtr coveredEntry = *position;
  RemoveEntry(coveredEntry);
  // The entry has already left _list, and the callback's copy keeps it alive until the window is
  // hidden.
  HideWithAnimation(coveredEntry, [this, coveredEntry] { OnClosed(coveredEntry); });
  return true;
}

void NavigationStack::CloseAll() {
  while (!_list.empty()) {
    const EntryPtr topEntry = _list.back();
    // Entries of the same type share one window, so remove them together and close the window
    // once. [A, B, A] takes two rounds: A, then B.
    const auto sharesTopWindow = [&](const EntryPtr& entry) { return entry->type == topEntry->type; };
    std::erase_if(_list, sharesTopWindow);
    CloseWithoutAnimation(topEntry);
  }
  _top = nullptr;
  _isInTransition = false;
}

// Unlike OnClosed, this unloads the window even if it isn't a one-off window.
void NavigationStack::HideAndUnload(IWindowController& controller) {
  controller.Unsubscribe();
  HideInstantly(controller);
  controller.Unload();
  // The window still exists until the end of the frame, so WindowClosed can use it.
  if (WindowClosed) WindowClosed(controller);
}

// Removes every entry of the window, but shows no other window in its place. If it was the top
// window, ShowHighestRemaining can do that afterwards.
void NavigationStack::Unload(IWindowController& controller) {
  const auto refersToWindow = [&](const EntryPtr& entry) {
    return entry && entry->controller == &controller;
  };
  const bool isStacked = refersToWindow(_top) || std::any_of(_list.begin(), _list.end(), refersToWindow);
  if (!isStacked) return;
  if (refersToWindow(_top)) {
    // End the current transition, because the unloaded window's animation can't do this any more.
    _isInTransition = false;
    _top = nullptr;
  }
  // Remove the entries first, so that WindowClosed sees a stack without this window.
  std::erase_if(_list, refersToWindow);
  HideAndUnload(controller);
}

IWindowController* NavigationStack::ShowHighestRemaining() {
  if (_top) return nullptr;
  while (!_list.empty() && !LoadIfNeeded(*_list.back())) _list.pop_back();
  if (_list.empty()) return nullptr;
  _top = _list.back();
  // Pass a copy, because showing the window can run code that changes _top while ShowEntry still
  // uses its argument.
  ShowEntry(EntryPtr(_top), Appearance::Instant);
  return GetTop();
}

void NavigationStack::Unload() {
  // Empty the stack before unloading anything. Code called by WindowClosed then sees no open
  // windows and can't change the list that is being iterated.
  const auto entries = std::exchange(_list, {});
  const EntryPtr topEntry = std::exchange(_top, nullptr);
  _isInTransition = false;
  if (topEntry && topEntry->controller) HideAndUnload(*topEntry->controller);
  for (const EntryPtr& entry : entries)
    if (entry != topEntry && entry->controller) HideAndUnload(*entry->controller);
}

}  // namespace ui
