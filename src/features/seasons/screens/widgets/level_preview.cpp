/*
 * Moves a single bubble from level to level and fades it in and out. SetData() only stores the
 * next target. ChangeView() hides the bubble, switches to the stored target while nothing is
 * visible, and shows it again. Showing and hiding both go through SetShown(), which finishes a
 * running fade before it starts another. Subclasses supply the picture by overriding
 * SetPreviewData() and UnloadPreviews().
 */
#include "features/seasons/screens/widgets/level_preview.h"

#include <algorithm>
#include <cmath>

#include "engine/motion/animate.h"
#include "features/seasons/live_ops_controller.h"

namespace seasons {

void LiveOpsLevelPreviewController::Describe(engine::Fields& fields) {
  fields("arrow", _arrow);
  fields("picture", _previewImage);
  fields("group", _group);
  fields("button", _button);
  fields("hideDuration", _hideDuration);
  fields("showDuration", _showDuration);
  fields("offsetClean", _offsetClean);
  fields("offsetWithProgress", _offsetWithProgress);
}

void LiveOpsLevelPreviewController::OnScreenHide() {
  // Without a current target, SetPosition() returns early, so a FollowTarget() that is still
  // waiting for its frames no longer moves the bubble.
  _current.reset();
  _next.reset();
  UnloadPreviews();
}

void LiveOpsLevelPreviewController::SetData(LevelPreviewData target) {
  _next = std::move(target);
}

// --- showing and hiding

void LiveOpsLevelPreviewController::ChangeView(bool isAnimated, ui::Action callback) {
  // The target is taken when the fade-out ends, so a SetData() during the fade-out still counts.
  // With nothing stored, the same level is shown again.
  HideAnimation(isAnimated, [this, isAnimated, callback = std::move(callback)] {
    constexpr bool isShown = true;
    MoveToNextTarget();
    SetShown(isShown, isAnimated, callback);
  });
}

void LiveOpsLevelPreviewController::MoveToNextTarget() {
  if (!_next) return;
  // Moving out of an optional leaves it engaged, so it is reset explicitly. Otherwise,
  // ShowAnimation() would keep seeing a pending target and return.
  _current = std::exchange(_next, std::nullopt);
  // The parent must change before UpdatePosition(), which limits the bubble in its parent's
  // coordinates.
  if (_current->AreaRt) node().SetParent(_current->AreaRt.Get());
  SetPreviewData();
  UpdatePosition();
}

void LiveOpsLevelPreviewController::ShowAnimation(bool isAnimated, ui::Action callback, float delay) {
  if (_next) return;
  constexpr bool isShown = true;
  SetShown(isShown, isAnimated, std::move(callback), delay);
  UpdatePosition();
}

void LiveOpsLevelPreviewController::HideAnimation(bool isAnimated, ui::Action callback) {
  constexpr bool isShown = false;
  SetShown(isShown, isAnimated, std::move(callback));
}

void LiveOpsLevelPreviewController::SetShown(bool isShown, bool isAnimated, ui::Action callback,
                                             float delay) {
  // Complete all running fades. The callback of a fade-out may start the next fade-in, hence the loop.
  while (_fade.IsActive()) {
    // Emptying _fade first lets a callback store a new fade in it, which the next pass completes
    // too. For example, hiding during the fade-out of ChangeView() completes that fade-out, then
    // the fade-in it starts.
    engine::Tween runningFade = std::exchange(_fade, {});
    runningFade.Complete();
  }
  _isShown = isShown;
  const auto setAcceptsInput = [this](bool acceptsInput) {
    _group->SetInteractable(acceptsInput);
    _group->SetAcceptsTouches(acceptsInput);
  };
  setAcceptsInput(false);
  const float alpha = isShown ? 1 : 0;
  const auto finish = [this, alpha, callback = std::move(callback)] {
    // This has to precede the callback, which may already store the next fade here.
    _fade = {};
    _group->SetAlpha(alpha);
    ui::Run(callback);
  };
  if (!isAnimated) {
    setAcceptsInput(isShown);
    return finish();
  }
  _fade = engine::FadeTo(*_group, alpha, isShown ? _showDuration : _hideDuration);
  // Accept input from the first visible frame on. Otherwise, a quick tap could hit the level behind the
  // bubble.
  _fade.SetDelay(delay)
      .SetUnscaled()
      .OnStart([setAcceptsInput, isShown] { setAcceptsInput(isShown); })
      .OnComplete(finish);
}

// --- position

void LiveOpsLevelPreviewController::UpdatePosition() {
  SetPosition();
  Start(FollowTarget());
}

void LiveOpsLevelPreviewController::SetTargetScale(float scale) {
  if (_current) _current->Scale = scale;
  UpdatePosition();
}

engine::Routine LiveOpsLevelPreviewController::FollowTarget() {
  for (int frame = 0; frame < 2; ++frame) {
    co_await engine::NextFrame();
    SetPosition();
  }
}

void LiveOpsLevelPreviewController::SetPosition() {
  if (!_current || !_current->AdditionalTarget || !_current->AreaRt) return;
  const engine::Node& target = *_current->AdditionalTarget;
  const engine::Node& area = *_current->AreaRt;
  node().SetWorldPosition(target.WorldPosition());
  // An area 1000 wide and a bubble 300 wide give a limit of 350, so a target at x = 420 leaves the
  // bubble at 350 while the arrow still points at the target.
  const float maxX = (area.Size().x - node().Size().x) / 2;
  const float gapAboveTarget = _current->IsNewLevel ? _offsetClean : _offsetWithProgress;
  // A target 80 high at scale 1.5 with a gap of 4 raises the bubble by 40 * 1.5 + 4 = 64.
  const float heightAboveTarget = target.Size().y / 2 * _current->Scale + gapAboveTarget;
  // If the bubble is wider than the area, maxX is negative and the result is maxX. std::clamp
  // doesn't allow such reversed limits.
  const float x = std::min(std::max(node().Position().x, -maxX), maxX);
  node().SetPosition({x, node().Position().y + heightAboveTarget});
  _arrow->SetWorldPosition({target.WorldPosition().x, _arrow->WorldPosition().y});
}

engine::Routine LiveOpsLevelPreviewController::ChangePosition() {
  // Before the first layout, the target is at the origin.
  const auto isTargetNearOrigin = [this](float maxDistance) {
    // Losing the target also ends the wait below.
    if (!_current || !_current->Target) return false;
    const base::Vec2 position = _current->Target->Position();
    return std::max(std::abs(position.x), std::abs(position.y)) <= maxDistance;
  };
  const bool mayNeedLayout = isTargetNearOrigin(0.1f);
  if (mayNeedLayout) {
    while (isTargetNearOrigin(0.01f)) co_await engine::NextFrame();
    SetPosition();
  }
  co_await engine::NextFrame();
}

// --- pictures of the level pack

void LiveOpsInPackPreviewController::SetPreviewData() {
  // The entry stays null if no picture was available, so the next visit to this level asks again.
  engine::SharedPicture& picture = _previewSprites[Level()->LevelId];
  if (const auto* controller = LiveOpsController::Instance(); controller && !picture)
    picture = controller->GetSpriteFromLevelsPack("preview/" + Level()->LevelId);
  _previewImage->SetPicture(picture.get());
  _previewImage->SetEnabled(picture != nullptr);
}

void LiveOpsInPackPreviewController::UnloadPreviews() {
  if (_previewImage) _previewImage->SetEnabled(false);
  _previewSprites.clear();
}

}  // namespace seasons
