#include "features/me/screens/me_window_layout_configurator.h"

#include "core/device/screen_utils.h"
#include "core/scene/frames.h"

namespace me {

using core::ScreenUtils;

namespace {
constexpr int FramesUntilLaidOut = 2;

float ForThisDevice(float phone, float tabletPortrait, float tabletLandscape) {
  if (!ScreenUtils::IsTablet()) return phone;
  return ScreenUtils::IsLandscape() ? tabletLandscape : tabletPortrait;
}
}  // namespace

void MeWindowLayoutConfigurator::Describe(engine::Fields& fields) {
  fields("controls", _controlsArea);
  fields("scroll", _scroll);
  fields("separator", _separator);
  fields("content", _contentArea);
  fields("pane", _contentParent);
}

void MeWindowLayoutConfigurator::ConfigureWindowLayout(const MeWindowLayoutSettings& settings,
                                                       float tabBarHeight) {
  const bool isTablet = ScreenUtils::IsTablet();
  const float listFraction =
      ForThisDevice(1, settings.TabletPortraitScreenPartControls, settings.TabletLandscapeScreenPartControls);
  _controlsArea->SetAnchors({{0, 0}, {listFraction, 1}});
  _contentArea->SetAnchors({{isTablet ? listFraction : 0, 0}, {1, 1}});
  _separator->SetActive(isTablet);
  _scroll->Viewport().SetLowerLeftOffset({0, tabBarHeight});
  ResetScrollPosition();
  core::DelayFrames(
      [self = base::Ref(this)] {
        if (self) self->UpdateScrollAvailability();
      },
      FramesUntilLaidOut);
}

void MeWindowLayoutConfigurator::ConfigureContentLayout(
    const MeWindowLayoutSettings& settings, float tabBarHeight,
    const std::optional<MeWindowElementContentPaddingSettings>& padding) {
  const float inset =
      padding && padding->OverridePadding
          ? ForThisDevice(padding->PhoneValue, padding->TabletPortraitValue, padding->TabletLandscapeValue)
          : ForThisDevice(settings.PhonesDefaultPaddingContent, settings.TabletPortraitDefaultPaddingContent,
                          settings.TabletLandscapeDefaultPaddingContent);
  _contentParent->SetLowerLeftOffset({inset, tabBarHeight});
  _contentParent->SetUpperRightOffset({-inset, _contentParent->UpperRightOffset().y});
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
