/*
 * Calculates the scale and position of the book and its button, with one method for each kind of
 * device. The phone and landscape methods first choose a scale, then measure the height that is
 * left and share it out as gaps. If it is too small for the margins, they fix the button near the
 * bottom and calculate the scale again from the remaining height. The portrait method uses only
 * the heights of the canvas and the book.
 */
#include "features/book/rules/book_layout.h"

#include <optional>

namespace book {

namespace {
// A fraction of the book's size: the right page is the right half, so its middle is at about three
// quarters of the width.
constexpr base::Vec2 RightPageCentre{0.749221f, 0.5f};
constexpr float Margin = 10;

// Places the button above `buttonBottom`, and the book halfway between the timer and the button.
void PlaceButtonAndBookAbove(BookLayout& layout, const AvailableSpace& space, float buttonBottom) {
  const float buttonTop = buttonBottom + space.ButtonHeight;
  layout.ButtonCentre.y = buttonBottom + space.ButtonHeight / 2;
  layout.Position.y = (space.TimerBottom + buttonTop) / 2;
}

// Scales the book to fill the height between the timer and the button, except for the margins.
void ScaleBookToFit(BookLayout& layout, const AvailableSpace& space, float buttonBottom, float margins) {
  const float buttonTop = buttonBottom + space.ButtonHeight;
  layout.Scale = (space.TimerBottom - buttonTop - margins) / space.BookHeight;
}

// Returns the height that is left between `bottom` and the timer after subtracting the book and the button.
float CalculateSpareHeight(float bottom, const AvailableSpace& space, float scale) {
  // The result is negative if the book and the button don't fit, which callers treat like any
  // other height below their margins.
  return space.TimerBottom - bottom - space.BookHeight * scale - space.ButtonHeight;
}

BookLayout CalculatePhoneLayout(const AvailableSpace& space) {
  constexpr float SideMargins = 48, MarginBelowButton = 20, MarginsAroundBook = 2 * Margin;
  constexpr base::Vec2 RightPageOffset{4.03f, 0};
  // The page shrinks to fit the width but is never enlarged. With a safe area 648 wide and a page
  // 800 wide, the scale is (648 - 48) / 800 = 0.75.
  BookLayout layout{.Pivot = RightPageCentre,
                    .Position = RightPageOffset,
                    .Scale = std::min(1.0f, (space.SafeArea.width - SideMargins) / space.PageWidth)};
  const float bottom = space.SafeArea.y;
  const float spareHeight = CalculateSpareHeight(bottom, space, layout.Scale);
  const bool fitsWithMargins = spareHeight >= MarginsAroundBook + MarginBelowButton;
  // Half of the spare height goes below the button and a quarter to each side of the book. At the
  // limit of 40, this gives 20, 10 and 10, the same gaps as the fixed margins, so the layout
  // doesn't jump there.
  const float heightBelowButton = fitsWithMargins ? spareHeight / 2 : MarginBelowButton;
  const float buttonBottom = bottom + heightBelowButton;
  PlaceButtonAndBookAbove(layout, space, buttonBottom);
  if (!fitsWithMargins) ScaleBookToFit(layout, space, buttonBottom, MarginsAroundBook);
  return layout;
}

BookLayout CalculatePortraitTabletLayout(const AvailableSpace& space) {
  constexpr base::Vec2 RightPageOffset{5.74f, 30};
  const float bookHeight = space.CanvasHeight / 2;
  BookLayout layout{
      .Pivot = RightPageCentre, .Position = RightPageOffset, .Scale = bookHeight / space.BookHeight};
  const float bookBottom = layout.Position.y - bookHeight / 2;
  const float canvasBottom = -space.CanvasHeight / 2;
  // Centres the button between the book and the canvas edge. For a canvas height of 1000, the
  // book's bottom is at 30 - 250 = -220, and the button is at (-220 - 500) / 2 = -360.
  layout.ButtonCentre = {RightPageOffset.x, (bookBottom + canvasBottom) / 2};
  return layout;
}

BookLayout CalculateLandscapeTabletLayout(const AvailableSpace& space) {
  constexpr base::Vec2 BookCentre{0.5f, 0.5f};
  constexpr float LargestScale = 1.085f;
  BookLayout layout{.Pivot = BookCentre, .Scale = LargestScale};
  const float bottom = -space.CanvasHeight / 2;
  const float spareHeight = CalculateSpareHeight(bottom, space, layout.Scale);
  const bool fitsWithMargins = spareHeight >= 3 * Margin;
  // A third goes below the button. Centring the book in the rest leaves a third on each side of
  // it.
  const float buttonBottom = bottom + (fitsWithMargins ? spareHeight / 3 : Margin);
  PlaceButtonAndBookAbove(layout, space, buttonBottom);
  if (!fitsWithMargins) ScaleBookToFit(layout, space, buttonBottom, Margin);
  return layout;
}
}  // namespace

BookLayout CalculateBookLayout(const AvailableSpace& space) {
  if (space.Device == BookDevice::Phone) return CalculatePhoneLayout(space);
  return space.Device == BookDevice::TabletPortrait ? CalculatePortraitTabletLayout(space)
                                                    : CalculateLandscapeTabletLayout(space);
}

}  // namespace book
