// Creates pictures from PNG and JPEG files. Large PNG files are decoded on other threads when they are first
// shown, and each frame leaves out those that aren't ready in time. If a screen must not appear incomplete,
// keep it covered until PrepareToShow returns true for all of its pictures.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/files.h"
#include "base/geometry.h"

namespace engine {

class Engine;
class Fields;
class Picture;

struct PictureSettings {
  std::string name;
  base::Insets border;  // in canvas units
  base::Vec2 pivot{0.5f, 0.5f};
  // Pixels per canvas unit. 0 means the value stored in the picture file, or 4 if the file doesn't contain
  // one.
  float scale = 0;
  void Describe(Fields& fields);
};

// If the file is damaged, logs an error that mentions `name` and returns null.
std::unique_ptr<Picture> DecodePicture(Engine& engine, base::Bytes file, std::string_view name,
                                       const PictureSettings& settings = {});

// Begins to decode the picture if necessary. Returns true if it is ready. With the simulated clock, each
// frame waits for its pictures, so this always returns true. The exception is a simulated slow device
// (EngineSettings::isDeviceSlow), where it only returns true in some frames.
bool PrepareToShow(const Engine& engine, const Picture& picture);

}  // namespace engine
