#include "features/book/rules/book_layout.h"

#include <optional>

namespace book {

namespace {
constexpr base::Vec2 RightPageCentre{0.749221f, 0.5f};
constexpr float Margin = 10;

// Places the button above `buttonBottom`, and the book halfway between the timer and the button. If `margins`
// is set, scales the book to fill the remaining height except for the margins.
void PlaceBetweenTimerAndButton(BookLayout& layout, const AvailableSpace& space, float buttonBottom,
                                std::optional<float> margins) {
  const float buttonTop = buttonBottom + space.ButtonHeight;
  layout.ButtonY = buttonBottom + space.ButtonHeight / 2;
  layout.Position.y = (space.TimerBottom + buttonTop) / 2;
  if (margins) layout.Scale = (space.TimerBottom - buttonTop - *margins) / space.BookHeight;
}

// Returns the height that is left between `bottom` and the timer after subtracting the book and the button.
float CalculateSpareHeight(float bottom, const AvailableSpace& space, float scale) {
  return space.TimerBottom - bottom - space.BookHeight * scale - space.ButtonHeight;
}

BookLayout CalculatePhoneLayout(const AvailableSpace& space) {
  constexpr float SideMargins = 48, ButtonMargin = 20;
  BookLayout layout{.Pivot = RightPageCentre,
                    .Position = {4.03f, 0},
                    .Scale = std::min(1.0f, (space.SafeArea.width - SideMargins) / space.PageWidth)};
  const float bottom = space.SafeArea.y;
  if (const float spareHeight = CalculateSpareHeight(bottom, space, layout.Scale);
      spareHeight < 2 * Margin + ButtonMargin)
    PlaceBetweenTimerAndButton(layout, space, bottom + ButtonMargin, 2 * Margin);
  else
    PlaceBetweenTimerAndButton(layout, space, bottom + spareHeight / 2, {});
  return layout;
}

BookLayout CalculatePortraitTabletLayout(const AvailableSpace& space) {
  BookLayout layout{
      .Pivot = RightPageCentre, .Position = {5.74f, 30}, .Scale = space.CanvasHeight / 2 / space.BookHeight};
  const float bookBottom = layout.Position.y - space.CanvasHeight / 4;
  layout.ButtonY = (bookBottom - space.CanvasHeight / 2) / 2;
  return layout;
}

BookLayout CalculateLandscapeTabletLayout(const AvailableSpace& space) {
  BookLayout layout{.Pivot = {0.5f, 0.5f}, .Scale = 1.085f};
  const float bottom = -space.CanvasHeight / 2;
  if (const float spareHeight = CalculateSpareHeight(bottom, space, layout.Scale); spareHeight < 3 * Margin)
    PlaceBetweenTimerAndButton(layout, space, bottom + Margin, Margin);
  else
    PlaceBetweenTimerAndButton(layout, space, bottom + spareHeight / 3, {});
  return layout;
}
}  // namespace

BookLayout CalculateBookLayout(const AvailableSpace& space) {
  if (space.Device == BookDevice::Phone) return CalculatePhoneLayout(space);
  return space.Device == BookDevice::TabletPortrait ? CalculatePortraitTabletLayout(space)
                                                    : CalculateLandscapeTabletLayout(space);
}

}  // namespace book
