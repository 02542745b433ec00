#include "features/book/rules/book_places.h"

#include <optional>

namespace book {

namespace {
constexpr base::Vec2 MiddleOfRightPage{0.749221f, 0.5f};
constexpr float Gap = 10;

// Places the button above `buttonBottom`, and the book halfway between the timer and the button. If `margins`
// is set, scales the book to fill the remaining height except for the margins.
void FitAboveButton(BookPlaces& places, const BookRoom& room, float buttonBottom,
                    std::optional<float> margins) {
  const float buttonTop = buttonBottom + room.ButtonHeight;
  places.ButtonY = buttonBottom + room.ButtonHeight / 2;
  places.Position.y = (room.TimerBottom + buttonTop) / 2;
  if (margins) places.Scale = (room.TimerBottom - buttonTop - *margins) / room.BookHeight;
}

// Returns the height that is left between `bottom` and the timer after subtracting the book and the button.
float SpareAbove(float bottom, const BookRoom& room, float scale) {
  return room.TimerBottom - bottom - room.BookHeight * scale - room.ButtonHeight;
}

BookPlaces OnPhone(const BookRoom& room) {
  constexpr float Sides = 48, BelowButton = 20;
  BookPlaces places{
      MiddleOfRightPage, {4.03f, 0}, std::min(1.0f, (room.SafeArea.width - Sides) / room.PageWidth)};
  const float bottom = room.SafeArea.y;
  if (const float spare = SpareAbove(bottom, room, places.Scale); spare < 2 * Gap + BelowButton)
    FitAboveButton(places, room, bottom + BelowButton, 2 * Gap);
  else
    FitAboveButton(places, room, bottom + spare / 2, {});
  return places;
}

BookPlaces OnPortraitTablet(const BookRoom& room) {
  BookPlaces places{MiddleOfRightPage, {5.74f, 30}, room.CanvasHeight / 2 / room.BookHeight};
  const float bookBottom = places.Position.y - room.CanvasHeight / 4;
  places.ButtonY = (bookBottom - room.CanvasHeight / 2) / 2;
  return places;
}

BookPlaces OnLandscapeTablet(const BookRoom& room) {
  BookPlaces places{{0.5f, 0.5f}, {}, 1.085f};
  const float bottom = -room.CanvasHeight / 2;
  if (const float spare = SpareAbove(bottom, room, places.Scale); spare < 3 * Gap)
    FitAboveButton(places, room, bottom + Gap, Gap);
  else
    FitAboveButton(places, room, bottom + spare / 3, {});
  return places;
}
}  // namespace

BookPlaces PlaceBook(const BookRoom& room) {
  if (room.Device == BookDevice::Phone) return OnPhone(room);
  return room.Device == BookDevice::TabletPortrait ? OnPortraitTablet(room) : OnLandscapeTablet(room);
}

}  // namespace book
