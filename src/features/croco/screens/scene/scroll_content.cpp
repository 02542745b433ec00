#include "features/croco/screens/scene/scroll_content.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/controls/scroll_view.h"
#include "engine/motion/animate.h"
#include "features/events/content/event_assets.h"

namespace croco {

namespace {
constexpr float VeilFadeDistance = 40;  // the overlay is fully visible after this scroll distance
}

void CrocoQuestEventScreenScrollContent::Describe(engine::Fields& fields) {
  fields("view", _view);
  fields("active", _activeContentRoot);
  fields("crocodiles", _crocodiles);
  fields("players", _players);
  fields("background", _background);
  fields("decorations", _decorations);
  fields("veil", _veil);
}

void CrocoQuestEventScreenScrollContent::OnCreate() {
  Listen(_view->Moved, [this](base::Vec2) { UpdateVeil(); });
}

void CrocoQuestEventScreenScrollContent::Show(const ScrollSettings& settings,
                                              const events::EventAssets& assets, std::uint32_t totalLevels,
                                              const CrocoQuestEventTotalProgressData& progress) {
  _settings = &settings;
  const auto sounds = [&assets](std::string_view id) { assets.PlaySound(id); };
  const int won = static_cast<int>(progress.LevelsFinished);
  const Path path = _crocodiles->Show(settings.Crocodiles, static_cast<int>(totalLevels), won, sounds);
  _pathHeight = path.TotalHeight;
  _background->Configure(settings.ChestTemplate, sounds);
  const SceneHeights heights = ConfigureHeight();
  _decorations->Show(settings.Decorations, path.IslandSpots);
  _players->Show(settings.Players, assets, progress.EnemiesAlive, won);
  MoveToCenter(heights);
}

void CrocoQuestEventScreenScrollContent::OnOrientationChanged() {
  if (!_settings) return;
  MoveToCenter(ConfigureHeight());
  _centring.Complete();
  _decorations->UpdateDynamicTabletIslands();
}

SceneHeights CrocoQuestEventScreenScrollContent::ConfigureHeight() {
  const SceneHeights heights =
      FitHeights(_pathHeight + _settings->TopOffset, _view->Viewport().Size().y, _settings->MaxSkySize);
  _view->Content().SetSize(engine::Axis::Vertical, heights.Content);
  _activeContentRoot->SetSizeDelta({0, -heights.Spare});
  _activeContentRoot->SetY(heights.Spare / 2 - heights.Sky);
  _background->SetSkyHeight(heights.Sky);
  return heights;
}

void CrocoQuestEventScreenScrollContent::MoveToCenter(const SceneHeights& heights) {
  const OpenSettings& open = _settings->Open;
  const float end = ScrollPositionFor(_players->PlayersScopePosY() + heights.Spare / 2, heights.Content,
                                      _view->Viewport().Size().y);
  _centring.Kill();
  _view->SetNormalisedPosition({0, open.ScrollShowFromPos});
  _centring =
      engine::ScrollTo(*_view, {0, end}, open.ScrollShowDuration).SetEase(CreateCurve(open.ScrollShowEase));
  UpdateVeil();
}

void CrocoQuestEventScreenScrollContent::UpdateVeil() {
  _veil->SetAlpha(std::clamp(_view->Content().UpperRightOffset().y / VeilFadeDistance, 0.f, 1.f));
}

void CrocoQuestEventScreenScrollContent::MoveToNextPoint(const Move& move, Action onMoveDone) {
  _players->MoveToNextPoint(move, std::move(onMoveDone));
  _crocodiles->MoveToNextPoint(_players->CurrentPosition() - 1);
}

}  // namespace croco
