#include "features/daily/screens/results/result_widgets.h"

#include <algorithm>

#include "core/device/screen_utils.h"
#include "core/services/project_context.h"
#include "engine/canvas/layout_system.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "features/daily/screens/results/widget_dependent_layout.h"
#include "menu/win/reveal_widget.h"
#include "menu/win/widget_list.h"
#include "ui/themes/game_theme_manager.h"

namespace daily {

void ResultWidgets::Describe(engine::Fields& fields) {
  fields("scroll", _scroll);
  fields("spacer", _spacer);
  fields("columns", _columns);
  fields("above", _above);
  fields("main", _main);
  fields("star", _star);
  fields("stillConfetti", _stillConfetti);
  fields("topVeil", _topFadingEdge);
}

// Fades out the content at the top edge if the player has scrolled down.
void ResultWidgets::OnUpdate() {
  constexpr float AlphaStep = 100;
  const float contentHeight = _scroll->Content().Size().y;
  _scroll->isVertical = contentHeight > _scroll->Viewport().Size().y + 1;
  const float hiddenHeight = (1 - _scroll->NormalisedPosition().y) * contentHeight;
  _topFadingEdge->SetAlpha(_scroll->isVertical ? std::clamp(hiddenHeight / AlphaStep, 0.0f, 1.0f) : 0);
  if (!core::ScreenUtils::IsTablet()) _stillConfetti->SetAlpha(1 - _topFadingEdge->Alpha());
}

void ResultWidgets::UpdateWidgets(
    const game::WinScreenWidgets& wrappers,
    const std::function<bool(game::AbstractWidgetController&)>& configureWidget) {
  ClearWidgets();
  bool isAnyVisible = false;
  for (const auto& wrapper : wrappers) {
    game::AbstractWidgetController* widget = TryCreateWidget(*wrapper, configureWidget);
    if (!widget) continue;
    isAnyVisible |= widget->GetWidgetStateOnShow();
    if (!_shownWidgets.empty()) _shownWidgets.back().spacer = _spacer.Make(node());
    widget->node().SetAsLastSibling();
    _shownWidgets.push_back({wrapper, nullptr});
  }
  core::ProjectContext::Get<ui::GameThemeManager>().ApplyNightColours(_scroll->node());
  UpdateWidgetLayout(isAnyVisible);
}

game::AbstractWidgetController* ResultWidgets::TryCreateWidget(
    game::WinScreenWidgetWrapper& wrapper,
    const std::function<bool(game::AbstractWidgetController&)>& configureWidget) {
  wrapper.CreateInstance(node(), [this] { OnWidgetStateChanged(); });
  bool isShown = false;
  wrapper.Try("Configure", [&](auto& widget) { isShown = configureWidget(widget); });
  if (isShown) return wrapper.Instance();
  wrapper.DestroyInstance();
  return nullptr;
}

void ResultWidgets::OnWidgetStateChanged() {
  bool isAnyShown = false;
  for (const ShownWidget& shownWidget : _shownWidgets) {
    const bool isShown =
        shownWidget.wrapper->Instance() && shownWidget.wrapper->Instance()->node().IsSelfActive();
    if (shownWidget.spacer) shownWidget.spacer->SetActive(isShown);
    isAnyShown |= isShown;
  }
  if (isAnyShown != _hasWidgets) UpdateWidgetLayout(isAnyShown);
}

// If there are no widgets, makes the content as tall as the visible area, so that the star appears near the
// middle.
void ResultWidgets::UpdateWidgetLayout(bool hasWidgets) {
  _hasWidgets = hasWidgets;
  engine::Node& content = _scroll->Content();
  _columns->Arrange(hasWidgets);
  SetGaps(0);
  _scroll->SetEnabled(hasWidgets);
  content.Get<engine::SizeFitter>()->SetEnabled(hasWidgets);
  if (!hasWidgets) {
    content.SetSizeDelta({});
    content.SetPosition({});
  }
  for (auto* element : content.GetAllInChildren<DailyChallengeWinScreenWidgetsDependentLayoutElement>())
    element->SetHasWidgets(hasWidgets);
  for (auto* space : content.GetAllInChildren<DailyChallengeWinScreenDynamicEmptySpace>())
    space->UpdateHeight(hasWidgets);
}

void ResultWidgets::ClearWidgets() {
  for (const ShownWidget& shownWidget : std::exchange(_shownWidgets, {})) {
    shownWidget.wrapper->DestroyInstance();
    if (shownWidget.spacer) shownWidget.spacer->Destroy();
  }
}

game::WinScreenWidgets ResultWidgets::Wrappers() const {
  game::WinScreenWidgets wrappers;
  for (const ShownWidget& shownWidget : _shownWidgets)
    if (shownWidget.wrapper->Instance()) wrappers.push_back(shownWidget.wrapper);
  return wrappers;
}

void ResultWidgets::ForEach(std::string_view hook,
                            const std::function<void(game::AbstractWidgetController&)>& action) const {
  for (const auto& wrapper : Wrappers()) wrapper->Try(hook, action);
}

engine::Sequence ResultWidgets::RevealWidgets() {
  constexpr float FirstDelaySeconds = 0.6f, DelayStepSeconds = 0.2f;
  engine::Sequence animation = engine::MakeSequence(*this);
  float delay = FirstDelaySeconds;
  for (const auto& wrapper : Wrappers()) {
    constexpr bool isFirstShow = true;
    const bool isShown = wrapper->Try("Show", [&](auto&) { wrapper->Show(isFirstShow); });
    if (!isShown) continue;
    animation.Insert(delay, menu::RevealWidget(*wrapper->Instance(), {.Fade = 0.6f, .Rise = 0.3f}));
    delay += DelayStepSeconds;
  }
  return animation;
}

void ResultWidgets::SetGaps(float height) {
  for (engine::Column* column : {_scroll->Content().Get<engine::Column>(), _main.Get()}) {
    engine::LinearLayoutSettings settings = column->Settings();
    settings.spacing = height;
    column->SetSettings(settings);
  }
}

// Enlarges the star and the gaps around it, so that the visible part of the list ends between two widgets.
void ResultWidgets::FillSpaceAboveWidgets() {
  constexpr float GapCount = 4;
  const engine::Node& content = _scroll->Content();
  const float heightAboveWidgets = content.LocalRect().Max().y - node().BoundsIn(content).Max().y;
  const float heightBelowList = content.Get<engine::Column>()->Settings().padding.bottom;
  const float visibleHeight = _scroll->Viewport().Size().y - heightAboveWidgets - heightBelowList;
  const float extraHeight = menu::GetHeightBelowWidgets(node(), visibleHeight);
  if (_columns->AreSideBySide()) {
    constexpr float StarSizeBesideList = 400;
    _star->SetPreferred({StarSizeBesideList, StarSizeBesideList});
    const bool hasMoreWidgets = content.Size().y > _scroll->Viewport().Size().y;
    const float heightAbove = hasMoreWidgets ? extraHeight : extraHeight / 2;
    return _above->SetPreferred({-1, _above->Preferred().y + heightAbove});
  }
  const float maxStarSize = core::ScreenUtils::IsTablet() ? 320 : 240;
  const float starSize = _star->Preferred().y;
  const float largerStarSize = std::clamp(starSize + extraHeight, starSize, std::max(starSize, maxStarSize));
  _star->SetPreferred({largerStarSize, largerStarSize});
  SetGaps((extraHeight - (largerStarSize - starSize)) / GapCount);
}

void ResultWidgets::ScrollToTop() {
  UpdateWidgetLayout(_hasWidgets);
  engine::LayoutNow(_columns->node());
  if (_hasWidgets) {
    FillSpaceAboveWidgets();
    engine::LayoutNow(_columns->node());
  }
  _scroll->Stop();
  if (_hasWidgets) _scroll->SetNormalisedPosition({_scroll->NormalisedPosition().x, 1});
}

}  // namespace daily
