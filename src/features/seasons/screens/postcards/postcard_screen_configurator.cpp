#include "features/seasons/screens/postcards/postcard_screen_configurator.h"

#include <algorithm>

#include "core/device/screen_utils.h"

namespace seasons {

void PostcardPhoneMeasures::Describe(engine::Fields& fields) {
  fields("topOffset", TopOffset);
  fields("cardHeader", CardHeader);
  fields("paginator", Paginator);
  fields("button", Button);
  fields("cardXOffset", CardXOffset);
  fields("topShare", TopShare);
  fields("middleSpaceMax", MiddleSpaceMax);
  fields("bottomShare", BottomShare);
}

PostcardPlaces PostcardPhoneMeasures::Place(base::Vec2 screen) const {
  const float card = screen.x - 2 * CardXOffset;
  const float free = screen.y - (TopOffset + CardHeader + Paginator + Button + card);
  const float unit = (free - std::min(free, MiddleSpaceMax)) / (TopShare + BottomShare);
  return {.CardSize = card,
          .CardsY = -(TopOffset + TopShare * unit + CardHeader),
          .PaginatorY = BottomShare * unit + Button};
}

void PostcardTabletMeasures::Describe(engine::Fields& fields) {
  fields("timerOffset", TimerOffset);
  fields("paginatorSpace", PaginatorSpace);
  fields("cardShare", CardShare);
  fields("topOffset", TopOffset);
  fields("timer", Timer);
  fields("cardHeader", CardHeader);
  fields("paginator", Paginator);
  fields("button", Button);
  fields("topShare", TopShare);
  fields("middleShare", MiddleShare);
  fields("bottomShare", BottomShare);
}

PostcardPlaces PostcardTabletMeasures::Place(base::Vec2 screen) const {
  const float card = screen.y * CardShare;
  const float timer = TimerOffset + TopOffset;
  const float free = screen.y - (Button + Paginator + PaginatorSpace + timer + Timer + CardHeader + card);
  const float unit = free / (TopShare + MiddleShare + BottomShare);
  return {.CardSize = card,
          .CardsY = -(timer + Timer + TopShare * unit + CardHeader),
          .PaginatorY = (MiddleShare + BottomShare) * unit + Button,
          .TimerY = -timer,
          .ButtonY = BottomShare * unit};
}

void LiveOpsPostcardScreenDynamicConfigurator::Describe(engine::Fields& fields) {
  fields("timer", _timer);
  fields("cards", _cards);
  fields("paginator", _paginator);
  fields("button", _button);
  fields("phone", _phone);
  fields("shortPhone", _shortPhone);
  fields("tablet", _tablet);
  fields("tabletLandscape", _tabletLandscape);
}

void LiveOpsPostcardScreenDynamicConfigurator::Configure() {
  const PostcardTabletMeasures& tablet = core::ScreenUtils::IsLandscape() ? _tabletLandscape : _tablet;
  const PostcardPhoneMeasures& phone = core::ScreenUtils::IsShortPhone() ? _shortPhone : _phone;
  const PostcardPlaces places =
      core::ScreenUtils::IsTablet() ? tablet.Place(node().Size()) : phone.Place(node().Size());
  _cardSize = places.CardSize;
  _cards->SetSize(engine::Axis::Vertical, _cardSize);
  _cards->SetY(places.CardsY);
  _paginator->SetY(places.PaginatorY);
  if (places.TimerY) _timer->SetY(*places.TimerY);
  if (places.ButtonY) _button->SetY(*places.ButtonY);
}

void PostcardScreenSettings::DeviceSetting::Describe(engine::Fields& fields) {
  fields("isTablet", IsTablet);
  fields("orientation", Orientation);
  fields("postcardSize", PostcardSize);
  fields("buttonsPositionPercent", ButtonsPositionPercent);
}

auto PostcardScreenSettings::GetSettings(bool isTablet, ui::VardScreenOrientation orientation) const
    -> const DeviceSetting* {
  const int wanted = static_cast<int>(orientation);
  for (const DeviceSetting& setting : Settings)
    if (setting.IsTablet == isTablet && (static_cast<int>(setting.Orientation) & wanted) == wanted)
      return &setting;
  return nullptr;
}

}  // namespace seasons
