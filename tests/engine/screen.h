// A screen without a window. Tests can place nodes on its canvas and check the colours of pixels.
#pragma once

#include <gtest/gtest.h>

#include "base/files.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/camera.h"
#include "engine/draw/image.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "engine/text/text.h"
#include "tests/support/folders.h"
#include "tests/support/programs_folder.h"

namespace engine {

constexpr Colour Black{0, 0, 0, 1};
constexpr Colour Red{1, 0, 0, 1};
constexpr Colour Green{0, 1, 0, 1};
constexpr Colour Blue{0, 0, 1, 1};

// A pixel's colour, with 0 to 255 for each channel.
struct Seen {
  int r, g, b;
  friend bool operator==(const Seen&, const Seen&) = default;
  friend std::ostream& operator<<(std::ostream& out, const Seen& s) {
    return out << '(' << s.r << ' ' << s.g << ' ' << s.b << ')';
  }
};
constexpr Seen SeenWhite{255, 255, 255};
constexpr Seen SeenBlack{0, 0, 0};
constexpr Seen SeenRed{255, 0, 0};
constexpr Seen SeenGreen{0, 255, 0};
constexpr Seen SeenBlue{0, 0, 255};

class Screen {
 public:
  // With the default device, one canvas unit is one pixel.
  explicit Screen(DeviceProfile device = {"test", 375, 667, 160, false})
      : engine({.device = std::move(device),
                .dataFolder = test::SharedTemporaryFolder(),
                .assetsFolder = test::AssetsFolder(),
                .seed = 1}),
        root(engine.GetScenes().PersistentRoot()),
        canvas(root.AddChild("canvas")) {
    root.Add<Camera>();
    canvas.Add<Canvas>();
  }

  // Creates a node whose centre is at `position`.
  Node& Place(Node& parent, Vec2 position, Vec2 size) {
    Node& node = parent.AddChild("box");
    node.SetPosition(position);
    node.SetSizeDelta(size);
    return node;
  }
  Image& Box(Node& parent, Vec2 position, Vec2 size, Colour colour) {
    auto& image = Place(parent, position, size).Add<Image>();
    image.SetColour(colour);
    return image;
  }
  std::unique_ptr<Font> LoadFont(const std::string& file) {
    auto bytes = base::ReadFile(base::Path(FONT_FOLDER) / file);
    return bytes ? engine::LoadFont(engine, file, std::move(*bytes)) : nullptr;
  }

  void Look() { picture = engine.GetRenderer().ReadScreen().value(); }
  // Returns the colour at a position in world coordinates, in the screenshot that `Look` took last.
  Seen At(Vec2 world) const {
    const Vec2 pixels = WorldToScreen(engine, world);
    return At(static_cast<int>(pixels.x), picture.height - 1 - static_cast<int>(pixels.y));
  }
  // Returns the colour of a pixel, counted from the upper left corner, in the screenshot that `Look` took
  // last.
  Seen At(int x, int y) const {
    const std::uint8_t* p = &picture.rgba[static_cast<std::size_t>((y * picture.width + x) * 4)];
    return {p[0], p[1], p[2]};
  }

  Engine engine;
  Node& root;
  Node& canvas;
  Bitmap picture;
};

}  // namespace engine
