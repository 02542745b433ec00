// The screen of a map event. After a reward the map is shown as it was before the last level; when the reward
// is claimed that level lights up, the bridge opens if a stage is complete, and the next level begins to
// pulse.
#pragma once

#include "features/seasons/screens/event_screen.h"
#include "features/seasons/screens/map/map_controller.h"

namespace seasons {

class LiveOpsMapScreenVc final : public LiveOpsEventScreenBase {
 public:
  void Describe(engine::Fields& fields) override;  // and: map, type
  const LiveOpsLevel* CurrentLevel() const override { return Levels().GetFirstIncompleteLevel(); }

 private:
  void OnShow() override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  void CreateMap();
  void TryShowReward();
  // `withLast`: the level that was won last counts as done already.
  void FillProgress(bool withLast);
  void MoveToLast(bool withLast);
  int GetCurrentStage(bool withLast) const;
  const LiveOpsLevel& LevelAt(int index) const;  // or the nearest that there is
  int CurrentIndex() const;                      // the number of levels when all are complete

  void OnCellClick(int index, engine::Node& button);
  void OnRewardPopupClosed();
  void OnLevelAnimationFinished();
  void OnUnlockAnimationFinished();
  void OnOrientationApplied();

  base::Ref<MapController> _map;
  MapType _mapType = MapType::WithBackObjects;
  bool _isReward = false;  // its popup is coming or open
};

}  // namespace seasons
