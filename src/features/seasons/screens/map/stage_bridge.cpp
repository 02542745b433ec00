#include "features/seasons/screens/map/stage_bridge.h"

#include "features/seasons/screens/flag_names.h"

namespace seasons {

void MapStageBridge::Describe(engine::Fields& fields) {
  MapElementWithBackground::Describe(fields);
  fields("locker", _locker);
  fields("clouds", _clouds);
}

void MapStageBridge::Setup(int id, const std::string& text, bool isUnlocked) {
  _id = id;
  node().SetName("bridge_" + std::to_string(id + 1));
  constexpr bool isLockerOpen = false;
  _locker->Setup(isLockerOpen, text);
  SetState(isUnlocked, NotAnimated);
}

void MapStageBridge::SetState(bool isUnlocked, bool isAnimated, OnStateChanged onStateChanged) {
  _isUnlocked = isUnlocked;
  _clouds->SetState(isUnlocked);
  if (!isAnimated) return _locker->SetState(isUnlocked, NotAnimated);
  if (isUnlocked) AnimateUnlocking(std::move(onStateChanged));
}

void MapStageBridge::AnimateUnlocking(OnStateChanged onStateChanged) {
  const auto notify = [onStateChanged = std::move(onStateChanged)](StageBridgeAnimationState state) {
    if (onStateChanged) onStateChanged(state);
  };
  const auto onStep = [notify](LockerAnimationState step) {
    if (step == LockerAnimationState::Start) notify(StageBridgeAnimationState::Start);
    if (step == LockerAnimationState::ShackleMoveX) notify(StageBridgeAnimationState::LockerUnlock);
  };
  constexpr bool isUnlocked = true;
  _locker->SetState(isUnlocked, Animated, onStep, [notify] {
    notify(StageBridgeAnimationState::LockerDone);
    notify(StageBridgeAnimationState::Done);
  });
}

void MapStageBridge::ApplyScrollRectValues(float viewHeight, float contentHeight) {
  _clouds->ApplyScrollRectValues(viewHeight, contentHeight, node().Position().y);
}

void MapStageBridge::CloseLogic() {
  _clouds->CloseLogic();
  _locker->CloseLogic();
}

}  // namespace seasons
