// The gate between two stages: a padlock that names the next one, and clouds that hide it.
#pragma once

#include "features/seasons/screens/map/clouds_controller.h"
#include "features/seasons/screens/map/locker_controller.h"
#include "features/seasons/screens/map/map_elements.h"

namespace seasons {

enum class StageBridgeAnimationState { None = 0, Start = 1, LockerUnlock = 2, LockerDone = 3, Done = 4 };

class MapStageBridge final : public MapElementWithBackground {
 public:
  using OnStateChanged = std::function<void(StageBridgeAnimationState)>;

  void Describe(engine::Fields& fields) override;  // and: locker, clouds

  void Setup(int id, const std::string& text, bool isUnlocked);
  void SetState(bool isUnlocked, bool isAnimated,
                OnStateChanged onStateChanged = {});  // only opening is animated
  void ApplyScrollRectValues(float viewHeight, float contentHeight);
  void SetPercent(float percent, bool animated) { _clouds->SetPercent(percent, animated); }
  void CloseLogic();

  int ID() const { return _id; }  // of the stage below it
  bool IsUnlocked() const { return _isUnlocked; }
  float Top() const { return node().Position().y + node().Size().y; }
  CloudsController& Clouds() const { return *_clouds; }

 private:
  base::Ref<LockerController> _locker;
  base::Ref<CloudsController> _clouds;
  int _id = 0;
  bool _isUnlocked = false;
};

}  // namespace seasons
