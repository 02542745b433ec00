#include "features/me/screens/me_window_layout_configurator.h"

#include "core/device/screen_utils.h"
#include "core/scene/frames.h"

namespace me {

using core::ScreenUtils;

namespace {
constexpr int LayoutFrames = 2;

float SelectForDevice(float phone, float tabletPortrait, float tabletLandscape) {
  if (!ScreenUtils::IsTablet()) return phone;
  return ScreenUtils::IsLandscape() ? tabletLandscape : tabletPortrait;
}

float GetSidePadding(const MeWindowLayoutSettings& defaults,
                     const std::optional<MeWindowElementContentPaddingSettings>& ownPadding) {
  if (ownPadding && ownPadding->OverridePadding)
    return SelectForDevice(ownPadding->PhoneValue, ownPadding->TabletPortraitValue,
                           ownPadding->TabletLandscapeValue);
  return SelectForDevice(defaults.PhonesDefaultPaddingContent, defaults.TabletPortraitDefaultPaddingContent,
                         defaults.TabletLandscapeDefaultPaddingContent);
}
}  // namespace

void MeWindowLayoutConfigurator::Describe(engine::Fields& fields) {
  fields("controls", _listArea);
  fields("scroll", _scroll);
  fields("fixedRows", _fixedRows);
  fields("separator", _separator);
  fields("content", _contentArea);
  fields("pane", _contentParent);
}

void MeWindowLayoutConfigurator::ConfigureWindowLayout(const MeWindowLayoutSettings& settings,
                                                       float tabBarHeight) {
  const bool isTablet = ScreenUtils::IsTablet();
  const float listWidthFraction = SelectForDevice(1, settings.TabletPortraitScreenPartControls,
                                                  settings.TabletLandscapeScreenPartControls);
  _listArea->SetAnchors({{0, 0}, {listWidthFraction, 1}});
  _contentArea->SetAnchors({{isTablet ? listWidthFraction : 0, 0}, {1, 1}});
  _separator->SetActive(isTablet);
  _scroll->Viewport().SetLowerLeftOffset({0, tabBarHeight});
  ResetScrollPosition();
  core::DelayFrames(
      [self = base::Ref(this)] {
        if (self) self->UpdateScrollAvailability();
      },
      LayoutFrames);
}

void MeWindowLayoutConfigurator::ConfigureContentLayout(
    const MeWindowLayoutSettings& settings, float tabBarHeight,
    const std::optional<MeWindowElementContentPaddingSettings>& padding) {
  const float sidePadding = GetSidePadding(settings, padding);
  _contentParent->SetLowerLeftOffset({sidePadding, tabBarHeight});
  _contentParent->SetUpperRightOffset({-sidePadding, _contentParent->UpperRightOffset().y});
}

void MeWindowLayoutConfigurator::UpdateScrollAvailability() {
  _scroll->isVertical = ControlsParent().Size().y >= _scroll->Viewport().Size().y;
  if (!_scroll->isVertical) ResetScrollPosition();
}

void MeWindowLayoutConfigurator::ResetScrollPosition() {
  _scroll->Stop();
  _scroll->SetContentPosition({0, 0});
}

}  // namespace me
