// Where the book and the button below it stand. A phone and an upright tablet show the right page, a tablet
// on its side the whole book. All is in the canvas's units, from its middle.
#pragma once

#include "base/geometry.h"

namespace book {

enum class BookDevice { Phone, TabletPortrait, TabletLandscape };

struct BookRoom {
  BookDevice Device = BookDevice::Phone;
  float CanvasHeight = 0;
  base::Rect SafeArea;
  float TimerBottom = 0;
  float BookHeight = 0;  // unscaled, like the page
  float PageWidth = 0;
  float ButtonHeight = 0;
};

struct BookPlaces {
  base::Vec2 Pivot;
  base::Vec2 Position;
  float Scale = 1;
  float ButtonY = 0;  // its middle
};

BookPlaces PlaceBook(const BookRoom& room);

}  // namespace book
