#include "features/seasons/screens/postcards/postcard_screen_configurator.h"

#include <algorithm>

#include "core/device/screen_utils.h"
#include "engine/scene/node.h"

namespace seasons {

void PostcardPhoneSizes::Describe(engine::Fields& fields) {
  fields("topOffset", TopOffset);
  fields("cardHeader", CardHeaderHeight);
  fields("paginator", PaginatorHeight);
  fields("button", ButtonHeight);
  fields("cardXOffset", CardSideMargin);
  fields("topShare", TopGapWeight);
  fields("middleSpaceMax", MaxMiddleGap);
  fields("bottomShare", BottomGapWeight);
}

PostcardScreenPositions PostcardPhoneSizes::CalculatePositions(base::Vec2 screen) const {
  const float cardSize = screen.x - 2 * CardSideMargin;
  const float freeHeight =
      screen.y - (TopOffset + CardHeaderHeight + PaginatorHeight + ButtonHeight + cardSize);
  const float middleGap = std::min(freeHeight, MaxMiddleGap);
  const float heightPerWeight = (freeHeight - middleGap) / (TopGapWeight + BottomGapWeight);
  const float topGap = TopGapWeight * heightPerWeight;
  const float bottomGap = BottomGapWeight * heightPerWeight;
  return {.CardSize = cardSize,
          .CardsY = -(TopOffset + topGap + CardHeaderHeight),
          .PaginatorY = bottomGap + ButtonHeight};
}

void PostcardTabletSizes::Describe(engine::Fields& fields) {
  fields("timerOffset", TimerOffset);
  fields("paginatorSpace", PaginatorSpace);
  fields("cardShare", CardHeightFraction);
  fields("topOffset", TopOffset);
  fields("timer", TimerHeight);
  fields("cardHeader", CardHeaderHeight);
  fields("paginator", PaginatorHeight);
  fields("button", ButtonHeight);
  fields("topShare", TopGapWeight);
  fields("middleShare", MiddleGapWeight);
  fields("bottomShare", BottomGapWeight);
}

PostcardScreenPositions PostcardTabletSizes::CalculatePositions(base::Vec2 screen) const {
  const float cardSize = screen.y * CardHeightFraction;
  const float timerY = TimerOffset + TopOffset;
  const float freeHeight = screen.y - (ButtonHeight + PaginatorHeight + PaginatorSpace + timerY +
                                       TimerHeight + CardHeaderHeight + cardSize);
  const float heightPerWeight = freeHeight / (TopGapWeight + MiddleGapWeight + BottomGapWeight);
  const float topGap = TopGapWeight * heightPerWeight;
  const float bottomGap = BottomGapWeight * heightPerWeight;
  const float middleAndBottomGap = (MiddleGapWeight + BottomGapWeight) * heightPerWeight;
  return {.CardSize = cardSize,
          .CardsY = -(timerY + TimerHeight + topGap + CardHeaderHeight),
          .PaginatorY = middleAndBottomGap + ButtonHeight,
          .TimerY = -timerY,
          .ButtonY = bottomGap};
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
  const PostcardTabletSizes& tablet = core::ScreenUtils::IsLandscape() ? _tabletLandscape : _tablet;
  const PostcardPhoneSizes& phone = core::ScreenUtils::IsShortPhone() ? _shortPhone : _phone;
  const PostcardScreenPositions positions = core::ScreenUtils::IsTablet()
                                                ? tablet.CalculatePositions(node().Size())
                                                : phone.CalculatePositions(node().Size());
  _cardSize = positions.CardSize;
  _cards->SetSize(engine::Axis::Vertical, _cardSize);
  _cards->SetY(positions.CardsY);
  _paginator->SetY(positions.PaginatorY);
  if (positions.TimerY) _timer->SetY(*positions.TimerY);
  if (positions.ButtonY) _button->SetY(*positions.ButtonY);
}

}  // namespace seasons
