// The screen of a map event. While the reward popup is open, the map still looks as it did before the last
// win.
#pragma once

#include <optional>

#include "features/seasons/screens/event_screen.h"
#include "features/seasons/screens/map/map_controller.h"

namespace seasons {

class LiveOpsMapScreenVc final : public LiveOpsEventScreenBase {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: map, type; plus those of the base class
  const LiveOpsLevel* CurrentLevel() const override { return Levels().GetFirstIncompleteLevel(); }

 private:
  void OnShow() override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  void CreateMap();
  bool TryShowReward();
  void FillProgress();
  MapLevelStateType GetShownState(int index) const;
  int FindLastUnlockedIndex() const;
  void UnlockBridgesBelowStage(int topStage);
  void MoveToLast();
  int GetIndexToScrollTo() const;
  const LiveOpsLevel& LevelAt(int index) const;  // `index` is clamped to the valid range
  int CurrentIndex() const;                      // the number of levels if all are complete

  void OnCellClick(int index, engine::Node& button);
  void OnRewardPopupClosed();
  void UpdateLevelWithoutAnimation(int index);
  void OnLevelAnimationFinished();
  // Returns false if the player hasn't reached a new stage, or if another animation is playing. `onDone`
  // isn't called then.
  bool TryUnlockReachedBridge(ui::Action onDone);
  void OnUnlockAnimationFinished();
  void OnOrientationApplied();

  base::Ref<MapController> _map;
  MapType _mapType = MapType::WithBackObjects;
  // The last completed level if it still looks unfinished, because its reward popup is open or about to open.
  std::optional<int> _hiddenWinIndex;
};

}  // namespace seasons
