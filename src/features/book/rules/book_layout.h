// Calculates where to place the story book and the main button below it. All values are in canvas units,
// relative to the canvas centre.
#pragma once

#include "base/geometry.h"

namespace book {

enum class BookDevice { Phone, TabletPortrait, TabletLandscape };

struct AvailableSpace {
  BookDevice Device = BookDevice::Phone;
  float CanvasHeight = 0;
  base::Rect SafeArea;
  float TimerBottom = 0;
  float BookHeight = 0;  // before scaling, like PageWidth
  float PageWidth = 0;
  float ButtonHeight = 0;
};

struct BookLayout {
  base::Vec2 Pivot;
  base::Vec2 Position;
  float Scale = 1;
  base::Vec2 ButtonCentre;
};

BookLayout CalculateBookLayout(const AvailableSpace& space);

}  // namespace book
