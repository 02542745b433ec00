#include "engine/draw/decoding.h"

#include "base/png_scale.h"
#include "base/runtime.h"
#include "engine/device/window.h"
#include "engine/draw/picture.h"
#include "engine/draw/picture_reduction.h"
#include "engine/draw/plain_png.h"
#include "engine/draw/renderer.h"
#include "engine/draw/texture.h"
#include "engine/engine.h"
#include "engine/scene/fields.h"

namespace engine {

namespace {
constexpr float DefaultPixelsPerCanvasUnit = 4;

// Pictures with fewer pixels than this are decoded immediately instead of on another thread. Otherwise, a
// busy device might first show a screen without its icons.
constexpr int MinPixelsForBackgroundDecoding = 160 * 160;

// Estimates how much a picture can be reduced (see picture_reduction.h) without looking blurred in the
// current window. If the picture is later shown larger than expected, the renderer decodes it again at a
// higher resolution.
float GuessReduction(Engine& engine, float pixelsPerCanvasUnit) {
  constexpr float ScreenHeightInUnits = 812;
  return ChooseReduction(pixelsPerCanvasUnit * ScreenHeightInUnits / engine.GetWindow().PictureArea().height);
}

std::shared_ptr<Texture> DecodeTexture(Engine& engine, base::Bytes file, std::string_view name,
                                       float pixelsPerCanvasUnit) {
  Renderer& renderer = engine.GetRenderer();
  const auto pngSize = ReadPlainPngSize(file);
  const bool isLargePng = pngSize && pngSize->width * pngSize->height >= MinPixelsForBackgroundDecoding;
  if (isLargePng) {
    return renderer.MakeTexture(
        pngSize->width, pngSize->height,
        {std::move(file), std::string(name), GuessReduction(engine, pixelsPerCanvasUnit)});
  }
  std::optional<Bitmap> bitmap = DecodeBitmap(file);
  return bitmap ? renderer.MakeTexture(std::move(*bitmap)) : nullptr;
}
}  // namespace

std::unique_ptr<Picture> DecodePicture(Engine& engine, base::Bytes file, std::string_view name,
                                       const PictureSettings& settings) {
  constexpr float CanvasUnitsPerWorldUnit = 100;
  const float pixelsPerCanvasUnit =
      settings.scale > 0 ? settings.scale : base::ReadPngScale(file).value_or(DefaultPixelsPerCanvasUnit);
  const std::shared_ptr<Texture> texture = DecodeTexture(engine, std::move(file), name, pixelsPerCanvasUnit);
  if (!texture) {
    base::LogError("Assets.Find", "damaged picture: " + std::string(name));
    return nullptr;
  }
  auto picture = std::make_unique<Picture>(texture);
  const auto& [left, right, top, bottom] = settings.border;
  picture->border = {left * pixelsPerCanvasUnit, right * pixelsPerCanvasUnit, top * pixelsPerCanvasUnit,
                     bottom * pixelsPerCanvasUnit};
  picture->pivot = settings.pivot;
  picture->pixelsPerUnit = CanvasUnitsPerWorldUnit * pixelsPerCanvasUnit;
  return picture;
}

void PictureSettings::Describe(Fields& fields) {
  fields("name", name);
  fields("border", border);
  fields("pivot", pivot);
  fields("scale", scale);
}

bool PrepareToShow(const Engine& engine, const Picture& picture) {
  picture.GetTexture().RequestPixels();
  // On a simulated slow device, all pictures become ready in the same frames, so that screens with many
  // pictures don't wait longer than others.
  constexpr std::uint32_t FramesBetweenReadyPictures = 30;
  const bool isDelayed =
      engine.Settings().isDeviceSlow && engine.FrameNumber() % FramesBetweenReadyPictures != 0;
  if (isDelayed) return false;
  return engine.Settings().hasSimulatedClock || !picture.GetTexture().IsDecoding();
}

}  // namespace engine
