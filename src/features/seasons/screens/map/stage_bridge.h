// The bridge between two stages of the map, with a padlock and clouds until it is unlocked.
#pragma once

#include "features/seasons/screens/map/clouds_controller.h"
#include "features/seasons/screens/map/locker_controller.h"
#include "features/seasons/screens/map/map_elements.h"

namespace seasons {

enum class StageBridgeAnimationState { None = 0, Start = 1, LockerUnlock = 2, LockerDone = 3, Done = 4 };

class MapStageBridge final : public MapElementWithBackground {
 public:
  using OnStateChanged = std::function<void(StageBridgeAnimationState)>;

  void Describe(engine::Fields& fields) override;  // Fields: locker, clouds; plus those of the base class

  void Setup(int id, const std::string& text, bool isUnlocked);
  // Only unlocking can be animated.
  void SetState(bool isUnlocked, bool isAnimated, OnStateChanged onStateChanged = {});
  void ApplyScrollRectValues(float viewHeight, float contentHeight);
  void SetPercent(float scrollPosition, bool isAnimated) { _clouds->SetPercent(scrollPosition, isAnimated); }
  void CloseLogic();

  int ID() const { return _id; }  // index of the stage below the bridge
  bool IsUnlocked() const { return _isUnlocked; }
  float Top() const { return node().Position().y + node().Size().y; }
  CloudsController& Clouds() const { return *_clouds; }

 private:
  void AnimateUnlocking(OnStateChanged onStateChanged);

  base::Ref<LockerController> _locker;
  base::Ref<CloudsController> _clouds;
  int _id = 0;
  bool _isUnlocked = false;
};

}  // namespace seasons
