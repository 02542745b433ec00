// A month's cup. Until its picture is there a shape stands in for it: with a shimmer while it may come, with
// a sign while it can't.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/draw/graphic.h"
#include "engine/motion/routine.h"
#include "engine/motion/tween.h"
#include "features/daily/rules/analytics.h"
#include "ui/packs/picture_holder.h"

namespace daily {

class DailyChallengeCupImage final : public ui::PictureHolder {
 public:
  // And: cup (the group of the image), placeholder, shimmer, offline, thumbnail, skipFades
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnUpdate() override;
  void OnDisable() override { StopAnimations(); }

  void LoadCupSprite(base::DateTime month);  // nothing when that is shown or on its way
  void ClearCupSprite();                     // gives the picture back
  void SetColor(base::Colour colour);
  void SetCupObjectActive(bool isActive) { _cup->node().SetActive(isActive); }

  base::Signal<DailyChallengeToastType> ToastRequest;
  base::Signal<bool> CupImageStateChanged;  // whether the cup itself is seen

 private:
  void OnFailure(bool hasCup);
  engine::Routine RetryWithNetwork();
  void OnStateChanged(State state);
  void ShowCup();
  void ShowWaiting();
  void ShowSign();  // that the cup can't come now
  void StopAnimations();

  base::Ref<engine::OpacityGroup> _cup;
  base::Ref<engine::OpacityGroup> _placeholder;
  base::Ref<engine::Graphic> _shimmer;
  base::Ref<engine::Graphic> _offlineIcon;
  bool _isThumbnail = false;
  bool _skipsFades = false;

  base::DateTime _month;
  std::optional<double> _waitingSince;  // while the placeholder stands for a cup that was asked for
  bool _isOnline = true;
  engine::Sequence _change;
  engine::Tween _sweep;
  engine::Tween _toastDelay;
  engine::RoutineHandle _networkWait;
  base::Scope _retries;
};

}  // namespace daily
