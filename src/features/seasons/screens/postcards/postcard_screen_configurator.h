// Divides the height of the postcard screen between the countdown, the cards, the page dots and the button.
#pragma once

#include <optional>

#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace seasons {

// Positions on the postcard screen. Those of the countdown and the cards are measured from the top of the
// screen, those of the page dots and the button from the bottom.
struct PostcardScreenPositions {
  float CardSize = 0;
  float CardsY = 0;
  float PaginatorY = 0;
  std::optional<float> TimerY;  // if empty, the layout's own position is kept
  std::optional<float> ButtonY;
};

// Sizes in layout units. The gap in the middle gets up to MaxMiddleGap of the remaining height. The other
// two gaps share the rest in proportion to their weights.
struct PostcardPhoneSizes {
  float TopOffset = 100, CardHeaderHeight = 36, PaginatorHeight = 20, ButtonHeight = 50, CardSideMargin = 20;
  float TopGapWeight = 1, MaxMiddleGap = 24, BottomGapWeight = 1.5f;
  void Describe(engine::Fields& fields);
  PostcardScreenPositions CalculatePositions(base::Vec2 screen) const;
};

// Sizes in layout units. CardHeightFraction is a card's height as a fraction of the screen height. The gaps
// share the remaining height in proportion to their weights.
struct PostcardTabletSizes {
  float TimerOffset = 24, PaginatorSpace = 40, CardHeightFraction = 0.5f;
  float TopOffset = 44, TimerHeight = 48, CardHeaderHeight = 36, PaginatorHeight = 20, ButtonHeight = 50;
  float TopGapWeight = 1, MiddleGapWeight = 1, BottomGapWeight = 2;
  void Describe(engine::Fields& fields);
  PostcardScreenPositions CalculatePositions(base::Vec2 screen) const;
};

// Add this component to a node that fills the safe area of the screen.
class LiveOpsPostcardScreenDynamicConfigurator final : public engine::Component {
 public:
  // Fields: timer, cards, paginator, button, phone, shortPhone, tablet, tabletLandscape
  void Describe(engine::Fields& fields) override;
  void Configure();
  float CardSize() const { return _cardSize; }

 private:
  base::Ref<engine::Node> _timer;
  base::Ref<engine::Node> _cards;
  base::Ref<engine::Node> _paginator;
  base::Ref<engine::Node> _button;
  PostcardPhoneSizes _phone;
  PostcardPhoneSizes _shortPhone;
  PostcardTabletSizes _tablet;
  PostcardTabletSizes _tabletLandscape{.TimerOffset = 16, .PaginatorSpace = 16, .CardHeightFraction = 0.55f};
  float _cardSize = 0;
};

}  // namespace seasons
