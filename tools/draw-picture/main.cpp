// Converts an SVG file to a PNG file with no more pixels than screens can show. The PNG file also stores its
// scale in pixels per SVG unit.
#include <cmath>
#include <cstdio>

#include "base/number_text.h"
#include "base/png_scale.h"
#include "base/programs.h"
#include "base/text.h"

using namespace base;

namespace {
constexpr const char* Usage = "Usage: draw-picture RSVG-CONVERT SVG PNG [SHOWN-WIDTH]\n";

// Pixels per SVG unit. The supported phone with the highest pixel density has 2.9. Small pictures get a
// higher resolution, because they need little memory and are often enlarged.
constexpr double NormalScale = 3;
constexpr double SmallPictureScale = 4;
constexpr double MaxSmallSide = 128;
constexpr double PixelsOfLargestScreen = 1536 * 2048;

int Fail(const std::string& reason) {
  std::fprintf(stderr, "%s\n", reason.c_str());
  return 1;
}

// Returns the number at the beginning of an attribute of the `<svg>` element, without its unit. Returns 0 if
// the attribute is missing or doesn't begin with a number.
double Attribute(std::string_view svg, const std::string& name) {
  svg.remove_prefix(std::min(svg.find("<svg"), svg.size()));
  const std::string element = Replace(std::string(svg.substr(0, svg.find('>'))), "\n", " ");
  const std::size_t place = element.find(" " + name + "=");
  if (place == std::string::npos) return 0;
  std::string_view value =
      std::string_view(element).substr(std::min(place + name.size() + 3, element.size()));
  return TakeNumber<double>(value).value_or(0);
}

double PixelsPerUnit(double width, double height, double shownWidth) {
  const double enlarged = shownWidth > 0 ? shownWidth / width : 1;
  const bool isSmall = shownWidth <= 0 && std::max(width, height) <= MaxSmallSide;
  return std::min((isSmall ? SmallPictureScale : NormalScale) * enlarged,
                  std::sqrt(PixelsOfLargestScreen / (width * height)));
}

// Rounds up to whole pixels and stretches the picture to this size. Otherwise, its last row or column would
// be partly transparent.
std::string WholePixels(double pixels) {
  constexpr double RoundingError = 1e-6;
  return std::to_string(static_cast<int>(std::ceil(pixels - RoundingError)));
}

int Draw(const Path& converter, const Path& source, const Path& output, double shownWidth) {
  const auto svg = ReadText(source);
  if (!svg) return Fail("cannot read " + source.string());
  const double width = Attribute(*svg, "width");
  const double height = Attribute(*svg, "height");
  if (width <= 0 || height <= 0) return Fail(source.string() + ": <svg> needs a width and a height");
  const double scale =
      PixelsPerUnit(width, height, shownWidth > 0 ? shownWidth : Attribute(*svg, "data-shown-width"));
  const auto drawn = RunProgram(converter, {"--width", WholePixels(width * scale), "--height",
                                            WholePixels(height * scale), source.string()});
  const auto png = drawn && drawn->exitCode == 0
                       ? WithPngScale(AsBytes(drawn->output), static_cast<float>(scale))
                       : std::nullopt;
  if (!png) return Fail("cannot draw " + source.string());
  return WriteFileSafely(output, *png) ? 0 : Fail("cannot write " + output.string());
}
}  // namespace

int main(int count, char** words) {
  if (count != 4 && count != 5) return Fail(Usage);
  return Draw(words[1], words[2], words[3], count == 5 ? ParseNumber<double>(words[4]).value_or(0) : 0);
}
