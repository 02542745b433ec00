#include "features/seasons/screens/postcards/postcard_stage_view.h"

#include <algorithm>
#include <cmath>

#include "features/seasons/screens/live_ops_localization.h"

namespace seasons {

namespace {
constexpr float CardFadeTime = 0.33f;
}

// --- counter

void PostcardStageCounter::Describe(engine::Fields& fields) {
  fields("panel", _panel);
  fields("text", _text);
  fields("group", _group);
}

void PostcardStageCounter::Activate(int solved, int total) {
  SetActiveState(true);
  _text->SetText(LiveOpsLocalization::FormatPostcardProgress(solved, total));
}

void PostcardStageCounter::SetupAlphaToCounter(bool isShown, bool withAnimation) {
  const float alpha = isShown ? 1 : 0;
  _fade.Complete();
  if (!withAnimation) return _group->SetAlpha(alpha);
  _fade = engine::FadeTo(*_group, alpha, CardFadeTime).SetUnscaled();
}

// --- card

void PostcardStageView::Describe(engine::Fields& fields) {
  fields("winRoot", _winAnimationRoot);
  fields("locked", _lockedFace);
  fields("unlocked", _unlockedFace);
  fields("picture", _picture);
  fields("grid", _grid);
  fields("tile", _tileTemplate);
  fields("counter", _counter);
  fields("group", _group);
  fields.Optional("animation", _postcardAnimation);
  fields.Optional("missClick", _missClickButton);
}

PostcardLevelView* PostcardStageView::Initialize(const PostcardStage& stage, int stageNumber, bool isPlaying,
                                                 const PostcardClickHandlers& clickHandlers) {
  node().SetName("card_" + std::to_string(stageNumber + 1));
  if (_missClickButton)
    Listen(_missClickButton->Clicked, [onMissClick = clickHandlers.OnMissClick] { ui::Run(onMissClick); });
  if (_postcardAnimation) _postcardAnimation->Initialize(stageNumber);
  _picture->SetPicture(stage.Picture);

  const int total = static_cast<int>(stage.Levels.size());
  const int solved = static_cast<int>(std::ranges::count_if(stage.Levels, &LiveOpsLevel::IsComplete));
  if (isPlaying)
    _state = StageState::Playing;
  else
    _state = solved == total ? StageState::Complete : StageState::Locked;
  const bool isLocked = _state == StageState::Locked;
  _lockedFace->SetActive(isLocked);
  _unlockedFace->SetActive(!isLocked);
  if (isLocked)
    _counter->SetActiveState(false);
  else
    _counter->Activate(solved, total);
  if (!isPlaying) return nullptr;

  PostcardLevelView* firstIncomplete = nullptr;
  for (const LiveOpsLevel& level : stage.Levels) {
    PostcardLevelView& tile = _tileTemplate.Make<PostcardLevelView>(_grid->node());
    tile.Initialize(level, node(), clickHandlers.OnLevelClick);
    _levelViews.emplace_back(tile);
    if (!firstIncomplete && !level.IsComplete()) firstIncomplete = &tile;
  }
  return firstIncomplete;
}

void PostcardStageView::Resize(float cardSize) {
  if (_levelViews.empty()) return;
  // The stamps form a square grid, whose last cells may stay empty.
  const float columnCount = std::ceil(std::sqrt(static_cast<float>(_levelViews.size())));
  const float gridSize = cardSize + _unlockedFace->SizeDelta().x + _grid->node().SizeDelta().x;
  engine::GridSettings grid = _grid->Settings();
  const float sizeWithoutSpacing = gridSize - (columnCount - 1) * grid.spacing.x;
  const base::Vec2 totalCellSize{sizeWithoutSpacing - grid.padding.left - grid.padding.right,
                                 sizeWithoutSpacing - grid.padding.top - grid.padding.bottom};
  grid.count = static_cast<int>(columnCount);
  grid.cell = totalCellSize / columnCount;
  _grid->SetSettings(grid);
  for (const base::Ref<PostcardLevelView>& tile : _levelViews) tile->Resize(grid.cell);
}

void PostcardStageView::SetUpAlpha(bool isShown) {
  constexpr float NeighbourAlpha = 0.2f;
  const float alpha = isShown ? 1 : NeighbourAlpha;
  _fade.Complete();
  _group->SetAcceptsTouches(isShown);
  if (_group->Alpha() != alpha) _fade = engine::FadeTo(*_group, alpha, CardFadeTime).SetUnscaled();
}

void PostcardStageView::SetupAnimation(bool isShown) {
  if (_state != StageState::Complete) return;
  if (isShown)
    StartAnimation();
  else
    StopAnimation();
}

void PostcardStageView::StartAnimation() {
  if (_postcardAnimation) _postcardAnimation->StartAnimation();
}

void PostcardStageView::StopAnimation() {
  if (_postcardAnimation) _postcardAnimation->StopAnimation();
}

void PostcardStageView::StartWinAnimation(float delay, ui::Action onFinished) {
  constexpr float ShrunkScale = 0.4f;
  constexpr float ShrinkTime = 0.33f;
  constexpr float GrowTime = 0.5f;
  engine::MakeSequence(*this)
      .AppendInterval(std::max(delay, 0.0f))
      .Append(engine::ScaleTo(*_winAnimationRoot, ShrunkScale, ShrinkTime))
      .Append(engine::ScaleTo(*_winAnimationRoot, 1, GrowTime).SetEase(engine::Ease::OutBack))
      .SetUnscaled()
      .OnComplete(std::move(onFinished));
}

}  // namespace seasons
