// Converts an SVG file to a PNG file, which also stores its scale in pixels per SVG unit.
#include <cmath>
#include <cstdio>

#include "base/number_text.h"
#include "base/png_scale.h"
#include "base/programs.h"
#include "base/text.h"

using namespace base;

namespace {
constexpr const char* Usage = "Usage: draw-picture RSVG-CONVERT SVG PNG [SHOWN-WIDTH]\n";

// Pixels per SVG unit. Phones have up to 2.9. Small pictures get a higher resolution, because they are often
// enlarged.
constexpr double NormalScale = 3;
constexpr double SmallPictureScale = 4;
constexpr double MaxSmallSide = 128;
constexpr double PixelsOfLargestScreen = 1536 * 2048;

// Prints the reason and returns the exit code.
int Fail(const std::string& reason) {
  std::fprintf(stderr, "%s\n", reason.c_str());
  return 1;
}

// Returns the value of an attribute of the `<svg>` element, or an empty string if there is none.
std::string ReadAttribute(std::string_view svg, const std::string& name) {
  svg.remove_prefix(std::min(svg.find("<svg"), svg.size()));
  const std::string svgElement = Replace(std::string(svg.substr(0, svg.find('>'))), "\n", " ");
  const std::string attributeStart = " " + name + "=\"";
  const std::size_t position = svgElement.find(attributeStart);
  if (position == std::string::npos) return "";
  const std::size_t start = position + attributeStart.size();
  return svgElement.substr(start, svgElement.find('"', start) - start);
}

// Returns the number at the beginning of an attribute of the `<svg>` element, or 0 if there is none.
double ReadNumberAttribute(std::string_view svg, const std::string& name) {
  const std::string attribute = ReadAttribute(svg, name);
  std::string_view value = attribute;
  return TakeNumber<double>(value).value_or(0);
}

// `shownWidth` is the width at which the game shows the picture, or 0 if it isn't specified.
double ChoosePixelsPerUnit(double width, double height, double shownWidth) {
  const bool isEnlarged = shownWidth > 0;
  const double enlargement = isEnlarged ? shownWidth / width : 1;
  const bool isSmall = !isEnlarged && std::max(width, height) <= MaxSmallSide;
  const double wantedScale = (isSmall ? SmallPictureScale : NormalScale) * enlargement;
  const double maxScale = std::sqrt(PixelsOfLargestScreen / (width * height));
  return std::min(wantedScale, maxScale);
}

// Rounds up to whole pixels. The picture is stretched to this size, or else its last row or column would be
// partly transparent.
std::string RoundUpToPixels(double pixels) {
  constexpr double RoundingError = 1e-6;
  return std::to_string(static_cast<int>(std::ceil(pixels - RoundingError)));
}

int ConvertToPng(const Path& converter, const Path& svgFile, const Path& pngFile, double shownWidth) {
  const auto svg = ReadText(svgFile);
  if (!svg) return Fail("cannot read " + svgFile.string());
  const double width = ReadNumberAttribute(*svg, "width");
  const double height = ReadNumberAttribute(*svg, "height");
  if (width <= 0 || height <= 0) return Fail(svgFile.string() + ": <svg> needs a width and a height");
  if (shownWidth <= 0) shownWidth = ReadNumberAttribute(*svg, "data-shown-width");
  const double scale = ChoosePixelsPerUnit(width, height, shownWidth);
  std::vector<std::string> arguments{"--width", RoundUpToPixels(width * scale), "--height",
                                     RoundUpToPixels(height * scale), svgFile.string()};
  // rsvg-convert only lets an SVG file itself refer to style sheets in the same folder.
  const std::string styleSheet = ReadAttribute(*svg, "data-stylesheet");
  if (!styleSheet.empty())
    arguments.insert(arguments.end(), {"--stylesheet", (svgFile.parent_path() / styleSheet).string()});
  const auto result = RunProgram(converter, arguments);
  if (!result || result->exitCode != 0) return Fail("cannot draw " + svgFile.string());
  const auto png = WithPngScale(AsBytes(result->output), static_cast<float>(scale));
  if (!png) return Fail("cannot draw " + svgFile.string());
  return WriteFileSafely(pngFile, *png) ? 0 : Fail("cannot write " + pngFile.string());
}
}  // namespace

int main(int argumentCount, char** arguments) {
  const bool hasShownWidth = argumentCount == 5;
  if (argumentCount != 4 && !hasShownWidth) return Fail(Usage);
  const double shownWidth = hasShownWidth ? ParseNumber<double>(arguments[4]).value_or(0) : 0;
  return ConvertToPng(arguments[1], arguments[2], arguments[3], shownWidth);
}
