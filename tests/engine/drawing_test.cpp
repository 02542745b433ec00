#include <gmock/gmock.h>

#include <set>

#include "engine/draw/gradient.h"
#include "engine/draw/line.h"
#include "engine/draw/mask.h"
#include "engine/draw/particles.h"
#include "engine/input/input.h"
#include "screen.h"

namespace engine {
namespace {

TEST(Drawing, AStillScreenDrawsNothing) {
  Screen screen;
  Renderer& renderer = screen.engine.GetRenderer();
  Image& box = screen.Box(screen.canvas, {0, 0}, {100, 100}, Red);
  const auto material = std::make_shared<Material>(Material::Shader::Gradient);
  box.SetMaterial(material);
  screen.engine.Frame();
  const auto drawnIn = [&](int frames) {
    const std::uint64_t before = renderer.CountDrawnFrames();
    for (int i = 0; i < frames; ++i) screen.engine.Frame();
    return renderer.CountDrawnFrames() - before;
  };
  EXPECT_EQ(drawnIn(60), 0u);
  box.SetColour(Red);
  EXPECT_EQ(drawnIn(10), 0u);
  for (const std::function<void()>& change : std::initializer_list<std::function<void()>>{
           [&] { box.SetColour(Blue); }, [&] { material->SetColour("_ColorGradient1", Green); },
           [&] { box.node().SetX(3); }, [&] { box.SetEnabled(false); },
           [&] { screen.engine.GetDevice().Rotate(); },
           [&] { screen.engine.GetDevice().brightness = 0.5f; }}) {
    change();
    EXPECT_EQ(drawnIn(10), 1u);
  }
}

// Draws boxes of different colours at the same position. The visible colour shows which box was drawn last.
TEST(Drawing, OrderGoesByNumberThenByTheTree) {
  Screen screen;
  const auto layer = [&](Node& parent, Colour colour, int order, bool isGroup = false) -> Node& {
    Node& node = screen.Box(parent, {0, 0}, {50, 50}, colour).node();
    node.SetOrder(order);
    node.SetGroup(isGroup);
    return node;
  };
  const auto seen = [&] {
    screen.Look();
    return screen.At(Vec2{0, 0});
  };
  Node& first = layer(screen.canvas, Red, 0);
  layer(screen.canvas, Green, 0);
  EXPECT_EQ(seen(), SeenGreen);
  layer(first, Blue, 5);
  EXPECT_EQ(seen(), SeenBlue);  // the order number applies across the whole tree
  first.SetGroup(true);
  EXPECT_EQ(seen(), SeenGreen);  // now it only applies within the group
  first.SetOrder(1);
  EXPECT_EQ(seen(), SeenBlue);  // the whole group is drawn later
  Node& below = layer(screen.canvas, Black, -1);
  layer(below, Red, 0);
  EXPECT_EQ(seen(), SeenBlue);  // children without an order number use that of their parent
  below.SetOrder(9);
  EXPECT_EQ(seen(), SeenRed);
}

// A node can be tapped exactly where its mask doesn't hide it. The test compares the drawn colour and the
// tapped node at many points.
TEST(Drawing, MasksCutPictureAndTapsAlike) {
  const auto inTurned = [](Vec2 p) {  // a rectangle of 100 × 60 units, rotated by 30 degrees
    const Vec2 t = Affine::FromPlacement({}, 30, {1, 1}).Inverse().Apply(p);
    return std::abs(t.x) < 50 && std::abs(t.y) < 30;
  };
  const auto inDisc = [](Vec2 p) { return (p - Vec2{20, 0}).Length() < 30; };
  struct Case {
    const char* name;
    std::function<Node&(Screen&)> make;  // returns the node that the content is added to
    std::function<bool(Vec2)> shows;
  };
  const auto turned = [](Screen& screen) -> Node& {
    Node& node = screen.Place(screen.canvas, {0, 0}, {100, 60});
    node.SetRotation(30);
    node.Add<Mask>();
    return node;
  };
  const auto disc = [](Screen& screen, Node& parent) -> Node& {
    Node& node = screen.Place(parent, {0, 0}, {60, 60});
    node.SetWorldPosition(screen.canvas.WorldTransform().Apply({20, 0}));
    node.Add<Mask>().SetRadius(30);
    return node;
  };
  const std::array cases{
      Case{"turned", turned, inTurned},
      Case{"nested", [&](Screen& s) -> Node& { return disc(s, turned(s)); },
           [&](Vec2 p) { return inTurned(p) && inDisc(p); }},
      Case{"inverted",
           [&](Screen& s) -> Node& {
             Node& node = disc(s, turned(s));
             node.Get<Mask>()->SetInverted(true);
             return node;
           },
           [&](Vec2 p) { return inTurned(p) && !inDisc(p); }},
      Case{"elsewhere",
           [&](Screen& s) -> Node& {
             Node& far = s.Place(s.canvas, {0, 0}, {10, 10});
             disc(s, s.canvas).Get<Mask>()->ClipSubtree(&far);
             return far;
           },
           inDisc},
      Case{"switched off",
           [&](Screen& s) -> Node& {
             Node& node = turned(s);
             node.Get<Mask>()->SetEnabled(false);
             return node;
           },
           [](Vec2) { return true; }},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    Screen screen;
    Node& place = each.make(screen);
    Node& content = screen.Box(place, {0, 0}, {400, 400}, Red).node();
    content.SetWorldPosition({0, 0});
    screen.Look();
    for (float y = -70; y <= 70; y += 5)
      for (float x = -70; x <= 70; x += 5) {
        const bool isShown = each.shows({x, y});
        const auto isNearEdge = [&](Vec2 step) { return each.shows(Vec2{x, y} + step) != isShown; };
        if (isNearEdge({2, 0}) || isNearEdge({-2, 0}) || isNearEdge({0, 2}) || isNearEdge({0, -2})) continue;
        const Vec2 world = screen.canvas.WorldTransform().Apply({x, y});
        EXPECT_EQ(screen.At(world), isShown ? SeenRed : SeenWhite) << x << ' ' << y;
        const Node* hit = screen.engine.GetInput().FindTarget(WorldToScreen(screen.engine, world));
        EXPECT_EQ(hit == &content, isShown) << x << ' ' << y;
      }
  }
}

TEST(Drawing, APictureIsAMaskFromHalfItsOpacity) {
  Screen screen;
  // The left pixel is opaque, the right one has an opacity of 39 %.
  const std::vector<std::uint8_t> rgba{0, 0, 0, 255, 0, 0, 0, 100};
  const Picture half(screen.engine.GetRenderer().MakeTexture(2, 1, rgba, Texture::Filter::Hard),
                     {0, 0, 2, 1});
  Node& place = screen.Place(screen.canvas, {0, 0}, {100, 100});
  place.Add<Mask>().SetPicture(const_cast<Picture*>(&half));
  Node& content = screen.Box(place, {0, 0}, {300, 300}, Red).node();
  screen.Look();
  for (const auto& [x, isShown] :
       {std::pair{-60.0f, false}, {-25.0f, true}, {25.0f, false}, {60.0f, false}}) {
    const Vec2 world = screen.canvas.WorldTransform().Apply({x, 0});
    EXPECT_EQ(screen.At(world), isShown ? SeenRed : SeenWhite) << x;
    EXPECT_EQ(screen.engine.GetInput().FindTarget(WorldToScreen(screen.engine, world)) == &content, isShown)
        << x;
  }
}

// Returns the widths of the black sections in row `y` of the picture, in pixels.
std::vector<int> RunsAcross(const Screen& screen, int y) {
  std::vector<int> runs;
  bool isInside = false;
  for (int x = 0; x < screen.picture.width; ++x) {
    const Seen pixel = screen.At(x, y);
    EXPECT_TRUE(pixel == SeenWhite || pixel == SeenBlack) << "a grey edge at " << x << ": " << pixel;
    if (pixel == SeenBlack && !isInside) runs.push_back(0);
    isInside = pixel == SeenBlack;
    if (isInside) ++runs.back();
  }
  return runs;
}

TEST(Drawing, LinesAreEquallyWideAtEverySizeAndScale) {
  for (int width = 331; width < 1100; width += 40) {
    SCOPED_TRACE(width);
    Screen screen({"test", width, width * 16 / 9, 160, false});
    Node& board = screen.root.AddChild("board");
    for (int i = 0; i < 10; ++i) {
      auto& line = board.AddChild("line").Add<Line>();
      line.SetEnds({static_cast<float>(i - 5) * 0.497f, -4}, {static_cast<float>(i - 5) * 0.497f, 4});
      line.SetWidth(0.03f);
      line.SetColours(Black, Black);
    }
    const int expected = std::max(1, base::RoundToInt(0.03f * static_cast<float>(width * 16 / 9) / 10));
    for (const float scale : {1.0f, 0.63f}) {
      board.SetScale(scale);
      screen.Look();
      EXPECT_THAT(RunsAcross(screen, screen.picture.height / 2),
                  testing::ElementsAreArray(std::vector(10, expected)));
    }
  }
}

TEST(Drawing, FormsOfAPicture) {
  // A picture of 4 × 4 pixels. Red marks the left half, blue the upper half, and green the border.
  Screen screen;
  std::vector<std::uint8_t> rgba;
  for (int y = 0; y < 4; ++y)
    for (int x = 0; x < 4; ++x) {
      const bool isEdge = x == 0 || y == 0 || x == 3 || y == 3;
      for (const int channel : {x < 2 ? 255 : 0, isEdge ? 255 : 0, y < 2 ? 255 : 0, 255})
        rgba.push_back(static_cast<std::uint8_t>(channel));
    }
  Picture picture(screen.engine.GetRenderer().MakeTexture(4, 4, rgba, Texture::Filter::Hard), {0, 0, 4, 4});
  picture.border = {1, 1, 1, 1};
  picture.pixelsPerUnit = 10;  // one pixel of the picture is ten canvas units wide
  Image& image = screen.Box(screen.canvas, {0, 0}, {100, 100}, Colour::White());
  image.SetPicture(&picture);
  const auto at = [&](float x, float y) { return screen.At(screen.canvas.WorldTransform().Apply({x, y})); };

  screen.Look();
  EXPECT_EQ(at(-20, 20), (Seen{255, 0, 255}));  // the second pixel from the left and from the top
  EXPECT_EQ(at(-30, -45), (Seen{255, 255, 0}));
  image.SetMirrored(true);
  screen.Look();
  EXPECT_EQ(at(20, 20), (Seen{255, 0, 255}));
  image.SetMirrored(false);
  image.SetForm(Image::Form::Sliced);
  screen.Look();
  EXPECT_EQ(at(-42, 0), (Seen{255, 255, 0}));  // inside the border, which is ten units wide
  EXPECT_EQ(at(-38, -2), (Seen{255, 0, 0}));   // outside the border
  image.SetSliceScale(2);
  screen.Look();
  EXPECT_EQ(at(-42, -2), (Seen{255, 0, 0}));

  image.SetForm(Image::Form::Tiled);  // the tiles are 40 units wide and begin in the lower left corner
  screen.Look();
  EXPECT_EQ(at(-35, -45), at(5, -5));
  EXPECT_EQ(at(-35, -45), (Seen{255, 255, 0}));
  EXPECT_EQ(at(-35, -35), (Seen{255, 0, 0}));

  image.SetPicture(static_cast<Picture*>(nullptr));
  image.SetColour(Red);
  image.SetForm(Image::Form::FilledAround);
  image.SetFillAmount(0.25f);
  screen.Look();
  EXPECT_EQ(at(20, 30), SeenRed);
  EXPECT_EQ(at(-20, 30), SeenWhite);
  EXPECT_EQ(at(20, -30), SeenWhite);
  image.SetForm(Image::Form::FilledAlong);
  image.SetOrigin(Image::Origin::Left);
  screen.Look();
  EXPECT_EQ(at(-28, 0), SeenRed);
  EXPECT_EQ(at(-22, 0), SeenWhite);
}

TEST(Drawing, GradientsReachTheirColoursInTheCorners) {
  Screen screen;
  Image& image = screen.Box(screen.canvas, {0, 0}, {200, 200}, Colour::White());
  const auto at = [&](float x, float y) { return screen.At(screen.canvas.WorldTransform().Apply({x, y})); };
  auto& gradient = image.node().Add<Gradient>();
  gradient.SetColours(Red, Blue);
  screen.Look();
  EXPECT_GT(at(0, 99).r, 250);
  EXPECT_GT(at(0, -99).b, 250);
  gradient.SetAngle(90);
  screen.Look();
  EXPECT_GT(at(-99, 50).r, 250);
  EXPECT_NEAR(at(0, 0).r, 127, 2);

  gradient.SetEnabled(false);
  const auto material = std::make_shared<Material>(Material::Shader::Gradient);
  material->SetColour("_ColorTop", Red);
  material->SetColour("_ColorMiddle", Green);
  material->SetColour("_ColorBottom", Blue.WithAlpha(0));
  image.SetMaterial(material);
  screen.Look();
  EXPECT_GT(at(0, 99).r, 245);
  EXPECT_GT(at(0, 0).g, 245);
  EXPECT_GT(at(0, -99).r, 245);  // transparent, so the white background is visible
}

TEST(Drawing, OpacityMultipliesDownAndBrightnessLiesOverAll) {
  Screen screen;
  Node& outer = screen.Place(screen.canvas, {0, 0}, {100, 100});
  outer.Add<OpacityGroup>().SetAlpha(0.5f);
  Node& inner = screen.Place(outer, {0, 0}, {100, 100});
  inner.Add<OpacityGroup>().SetAlpha(0.5f);
  screen.Box(inner, {0, 0}, {50, 50}, Black);
  screen.Look();
  EXPECT_NEAR(screen.At(Vec2{0, 0}).r, 191, 1);
  screen.engine.GetDevice().brightness = 0.5f;
  screen.Look();
  EXPECT_NEAR(screen.At(Vec2{3, 0}).r, 127, 1);
  screen.engine.GetDevice().brightness = 0;
  screen.Look();
  EXPECT_GT(screen.At(Vec2{60, 0}).r, screen.At(Vec2{0, 0}).r + 10) << "it can still be read";
}

TEST(Drawing, ParticlesLiveAndEnd) {
  Screen screen;
  auto& particles = screen.Place(screen.canvas, {0, 0}, {1, 1}).Add<Particles>();
  particles.settings.burst = 30;
  particles.settings.lifetime = {0.2f, 0.3f};
  particles.settings.size = {20, 20};
  particles.settings.colours = {Red};
  EXPECT_FLOAT_EQ(particles.TotalLength(), 0.3f);
  particles.Play();
  screen.engine.Frame();
  screen.Look();
  EXPECT_EQ(screen.At(Vec2{0, 0}), SeenRed);
  for (int i = 0; i < 20; ++i) screen.engine.Frame();
  EXPECT_FALSE(particles.IsPlaying());
  screen.Look();
  EXPECT_EQ(screen.At(Vec2{0, 0}), SeenWhite);
}

TEST(Drawing, EnginesDrawSideBySide) {
  auto first = std::make_unique<Screen>();
  Screen second({"other", 200, 300, 160, false});
  first->Box(first->canvas, {0, 0}, {50, 50}, Red);
  second.Box(second.canvas, {0, 0}, {50, 50}, Blue);
  const std::shared_ptr<Texture> kept =
      first->engine.GetRenderer().MakeTexture(1, 1, std::vector<std::uint8_t>(4, 255));
  for (int i = 0; i < 2; ++i) {
    first->Look();
    second.Look();
    EXPECT_EQ(first->At(Vec2{0, 0}), SeenRed);
    EXPECT_EQ(second.At(Vec2{0, 0}), SeenBlue);
    EXPECT_EQ(second.picture.width, 200);
  }
  first.reset();
  second.Look();
  EXPECT_EQ(second.At(Vec2{0, 0}), SeenBlue);
}

}  // namespace
}  // namespace engine
