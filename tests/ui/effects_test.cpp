/*
 * Tests visual effects and the texts for times and amounts. Gradients are checked through the mesh
 * of their image, particles through their count and the strokes they draw, and the other
 * components through their text, picture or callbacks. Most fixtures create their nodes in member
 * initialisers, so the layout exists before the body of a constructor starts an effect. Time
 * passes only when a test runs frames or seconds, which is why the expected values follow from the
 * durations in the layouts.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "engine/draw/image.h"
#include "engine/draw/particles.h"
#include "engine/text/text.h"
#include "tests/support/ui_test.h"
#include "ui/effects/gradient_effects.h"
#include "ui/effects/particle_effect.h"
#include "ui/effects/picture_sequence.h"
#include "ui/texts/countdown_text.h"
#include "ui/texts/counter_text.h"

namespace ui {
namespace {

using EffectsTest = test::UiTest;

class LinearGradientTest : public test::UiTest {
 protected:
  // Asks the image for its mesh on each call, so that a test sees the effect of the change it has
  // just made.
  engine::Mesh GetMesh() { return _node.Get<engine::Image>()->GetMesh(); }

  engine::Node& _node = Make("<node size='200 100'><Image/><VardGradientMeshEffect type='vertical'/></node>");
  VardGradientMeshEffect& _gradient = *_node.Get<VardGradientMeshEffect>();
};

TEST_F(LinearGradientTest, HasABandBetweenEachTwoStops) {
  constexpr float Left = -100, Right = 100, Bottom = -50, Top = 50;
  constexpr float BeforeStart = -0.2f, Quarter = 0.25f, BeyondEnd = 1.5f;
  const base::Colour blue{0, 0, 1, 1}, transparent{0, 0, 0, 0};
  // The outer stops lie outside the range from 0 to 1 on purpose. They move to the edges of the
  // image but keep their own colours instead of a blend, and the blue value of 2 is limited to 1.
  _gradient.SetPoints({{BeforeStart, {0.5f, 0.7f, 2, 1}}, {Quarter, blue}, {BeyondEnd, transparent}});
  ASSERT_EQ(GetMesh().vertices.size(), 3 * 2u);
  EXPECT_EQ(GetMesh().triangles.size(), 2 * 2 * 3u) << "two bands of two triangles";
  // 0.5 × 255 = 127.5 and 0.7 × 255 = 178.5 are rounded to the nearest even numbers, 128 and 178.
  EXPECT_EQ(GetMesh().vertices[0].colour, 0xFFFFB280);
  EXPECT_EQ(GetMesh().vertices[0].position, (base::Vec2{Left, Bottom}));
  // Each stop has two vertices, so vertices 2 and 3 belong to the stop at a quarter: -50 + 0.25 ×
  // 100 = -25. With a horizontal gradient the same vertex lies at x = -100 + 0.25 × 200 = -50.
  EXPECT_EQ(GetMesh().vertices[3].position, (base::Vec2{Right, Bottom + Quarter * (Top - Bottom)}));
  EXPECT_EQ(GetMesh().vertices[5].position, (base::Vec2{Right, Top}));
  _gradient.SetType(VardGradientType::HorizontalLinear);
  EXPECT_EQ(GetMesh().vertices[3].position, (base::Vec2{Left + Quarter * (Right - Left), Top}));
}

TEST_F(LinearGradientTest, HasNoEffectWithASingleStop) {
  const base::Colour red{1, 0, 0, 1};
  _gradient.SetPoints({{0, red}});
  // One stop doesn't make a band, so the image keeps its white vertices instead of turning red.
  EXPECT_EQ(GetMesh().vertices[0].colour, base::Colour::White().ToRgba8());
}

class RadialGradientTest : public test::UiTest {
 protected:
  // The first stop colours the centre and adds no ring, even though its position is 0.3. Each
  // further stop adds one ellipse of points, and the last one at position 1 touches the edges of
  // the node.
  engine::Mesh CreateMesh(int pointCount, const std::string& additionalStop = "") {
    engine::Node& node = Make("<node size='200 100'><Image/><VardRadialGradientMeshEffect pointsCount='" +
                              std::to_string(pointCount) + "'><stop position='0.3'/>" + additionalStop +
                              "<stop position='1' color='#000'/></VardRadialGradientMeshEffect></node>");
    return node.Get<engine::Image>()->GetMesh();
  }
};

TEST_F(RadialGradientTest, ConsistsOfTrianglesAroundTheCentre) {
  const engine::Mesh mesh = CreateMesh(4);
  ASSERT_EQ(mesh.vertices.size(), 5u);
  EXPECT_EQ(mesh.triangles.size(), 4 * 3u);
  const base::Vec2 positions[] = {{0, 0}, {100, 0}, {0, 50}, {-100, 0}, {0, -50}};
  for (std::size_t i = 0; i < 5; ++i)
    EXPECT_LT((mesh.vertices[i].position - positions[i]).Length(), 0.01) << i;
}

TEST_F(RadialGradientTest, HasARingForEachFurtherStop) {
  // Three stops give a centre and two ellipses. The inner one is a fan of 8 triangles, and the
  // band around it needs two triangles per point, 16 in all.
  const engine::Mesh mesh = CreateMesh(8, "<stop position='0.5'/>");
  const unsigned innerTriangles = 8, ringTriangles = 16;
  EXPECT_EQ(mesh.triangles.size(), 3 * (innerTriangles + ringTriangles));
  // Vertex 0 is the centre and 1 to 8 form the first ellipse, so vertex 10 is the second point of
  // the next one. Points are spaced by their real angle: at 45 degrees both coordinates are about
  // 44.7. Scaling a circle to 100 × 50 would give 70.7 and 35.4 instead.
  EXPECT_NEAR(mesh.vertices[10].position.x, mesh.vertices[10].position.y, 0.01) << "at 45 degrees";
}

TEST_F(RadialGradientTest, HasAtLeastThreePointsOnEachEllipse) {
  // Two points can't enclose an area, so the number is raised to three, plus the centre.
  EXPECT_EQ(CreateMesh(2).vertices.size(), 1 + 3u);
}

class ThemeGradientTest : public test::UiTest {
 protected:
  // Creates a gradient between a theme colour and one that doesn't exist.
  engine::Image& CreateGradient(const std::string& fields = "") {
    return *Make("<node size='9 9'><Image/><VardGradientMeshEffect " + fields +
                 "><stop key='toast_background'/><stop position='1' "
                 "key='unknown'/></VardGradientMeshEffect></node>")
                .Get<engine::Image>();
  }
  static std::uint32_t ColourOfStop(std::size_t stop, engine::Image& gradient) {
    constexpr std::size_t VerticesPerStop = 2;
    return gradient.GetMesh().vertices[stop * VerticesPerStop].colour;
  }
};

TEST_F(ThemeGradientTest, FollowsTheTheme) {
  engine::Image& gradient = CreateGradient();
  const std::uint32_t lightColour = ColourOfStop(0, gradient);
  _themes.SetTheme(ThemeState::Black);
  EXPECT_EQ(ColourOfStop(0, gradient), _featureThemes.GetColor("toast_background")->ToRgba8());
  // Without this check the test would also pass if both themes had the same colour and the
  // gradient ignored the change.
  EXPECT_NE(ColourOfStop(0, gradient), lightColour);
}

TEST_F(ThemeGradientTest, KeepsItsColoursIfItIsInitialisedManually) {
  engine::Image& gradient = CreateGradient("manualInitialize='true'");
  const std::uint32_t lightColour = ColourOfStop(0, gradient);
  _themes.SetTheme(ThemeState::Black);
  // Forces the mesh to be built again. Otherwise the old colour could merely come from a mesh that
  // was never updated.
  gradient.InvalidateMesh();
  EXPECT_EQ(ColourOfStop(0, gradient), lightColour);
}

TEST_F(ThemeGradientTest, IsTransparentWhereTheThemeHasNoSuchColour) {
  const std::uint32_t transparent = 0;
  EXPECT_EQ(ColourOfStop(1, CreateGradient()), transparent);
}

class TrailTest : public test::UiTest {
 protected:
  // The effect plays for a while without moving, so the tests can show that only distance creates
  // particles, not time.
  TrailTest() {
    RunFrames(1);
    _effect.Play();
    RunSeconds(1.5f);
  }

  static constexpr float Distance = 105;
  static constexpr std::size_t ExpectedParticles = 10;  // one for every 10 units
  static constexpr double Lifetime = 2;
  engine::Node& _node = Make(
      "<node><ParticleEffect/><Particles loops='true' trails='true' perDistance='0.1' lifetime='2 "
      "2'/></node>");
  ParticleEffect& _effect = *_node.Get<ParticleEffect>();
  engine::Particles& _particles = *_node.Get<engine::Particles>();
};

TEST_F(TrailTest, GetsParticlesAlongThePathOfItsNode) {
  EXPECT_EQ(_particles.Count(), 0u) << "the node hasn't moved yet";
  // At 0.1 particles per unit, 105 units give 10.5, of which 10 whole particles appear.
  _node.SetX(Distance);
  RunFrames(1);
  EXPECT_EQ(_particles.Count(), ExpectedParticles);
  // The first particle is at the node.
  const float spacing = Distance / static_cast<float>(ExpectedParticles);
  // The particles share the distance evenly, 105 / 10 = 10.5 units apart. With the first at the
  // node, the tenth is 9 × 10.5 = 94.5 units behind it.
  const float lengthOfTrail = spacing * static_cast<float>(ExpectedParticles - 1);
  const engine::Stroke& lastParticle = _particles.GetMesh().strokes.back();
  EXPECT_NEAR((lastParticle.from.x + lastParticle.to.x) / 2, -lengthOfTrail, 0.1) << "behind the node";
}

TEST_F(TrailTest, KeepsItsParticlesForTheirLifetimeAfterItHasStopped) {
  _node.SetX(Distance);
  RunFrames(1);
  _effect.Stop();
  // Moving back after the stop would add ten more particles if the effect still emitted them.
  _node.SetX(0);
  RunSeconds(Lifetime / 2);
  EXPECT_EQ(_particles.Count(), ExpectedParticles);
  // Together with the second above this makes 2.1 seconds, just beyond the lifetime of 2. The
  // effect counts as playing until its last particle has gone.
  RunSeconds(Lifetime / 2 + 0.1);
  EXPECT_FALSE(_effect.IsPlaying());
}

class SparksTest : public test::UiTest {
 protected:
  SparksTest() {
    _effect.SetShape(*_node.GetInChildren<engine::Image>());
    const float delay = 1, fadeTime = 1;
    // The particles live for 4 seconds, but the effect waits for one second, fades during the next
    // and must then be over.
    _effect.PlayAndFade(delay, fadeTime);
  }

  // The picture shows a round dot with a radius of 50 units. The sparks grow for two seconds, which is half
  // of their lifetime.
  engine::Node& _node = Make(R"(<node>
      <node name="dot" position="50 0" size="100 100"><Image picture="confetti/dot"/></node>
      <node name="sparks"><ParticleEffect/>
        <Particles burst="300" lifetime="4 4" size="8 8" angle="0 0" growIn="0.5"/></node></node>)");
  ParticleEffect& _effect = *_node.GetInChildren<ParticleEffect>();
  engine::Particles& _particles = *_node.GetInChildren<engine::Particles>();
};

TEST_F(SparksTest, AppearOnTheOpaquePartsOfThePicture) {
  const float dotPosition = 50, dotRadius = 50, tolerance = 3;
  EXPECT_NEAR(_effect.node().Position().x, dotPosition, 0.01) << "the effect moves to the picture";
  RunSeconds(1);
  // An empty list would let the loop below pass without checking a single spark.
  ASSERT_FALSE(_particles.GetMesh().strokes.empty());
  for (const engine::Stroke& spark : _particles.GetMesh().strokes) {
    const base::Vec2 positionInDot = (spark.from + spark.to) / 2;
    // The effect has moved to the dot, so distances are measured from its centre. A spark in a
    // transparent corner of the square picture could be up to 70.7 units away and would fail.
    ASSERT_LT(positionInDot.Length(), dotRadius + tolerance);
  }
}

TEST_F(SparksTest, GrowAndThenFadeAwayTogether) {
  const float finalSize = 8, halfGrownSize = finalSize / 2;
  RunSeconds(1);
  // Growing takes 0.5 × 4 = 2 seconds, so after one second the sparks have half of their 8 units.
  // Their angle is 0, so the horizontal extent equals the size.
  for (const engine::Stroke& spark : _particles.GetMesh().strokes)
    ASSERT_NEAR(spark.to.x - spark.from.x, halfGrownSize, 0.2);
  RunSeconds(0.5f);
  EXPECT_EQ(_particles.Count(), 300u);
  // After 1.5 seconds half of the fade is over. The opacity belongs to the whole particle system,
  // so the sparks fade together whatever their age.
  const float opacity = _particles.StateColour().a;
  EXPECT_NEAR(opacity, 0.5, 0.05);
  RunSeconds(0.6f);
  EXPECT_FALSE(_effect.IsPlaying());
}

TEST_F(EffectsTest, ABurstFromTheEdgesFliesOutwardsAndSlowsDown) {
  auto& particles = *Make(R"(<node size="100 40"><Particles playsWhenShown="true" burst="20" area="edges"
      direction="90 90" speed="100 100" drag="5" lifetime="3 3" angle="0 0"/></node>)")
                         .Get<engine::Particles>();
  RunSeconds(2);
  ASSERT_EQ(particles.GetMesh().strokes.size(), 20u);
  // Drag makes the speed fall exponentially, so the distance approaches 100 / 5 = 20 units. After
  // two seconds only a fraction of e^-10 is missing. The edges are 20 units from the centre, so
  // particles end about 40 units away, above or below.
  const float edge = 20, totalDistance = 100.0f / 5;  // the speed divided by the drag
  for (const engine::Stroke& particle : particles.GetMesh().strokes)
    EXPECT_NEAR(std::abs(particle.from.y), edge + totalDistance, 1.5);
}

TEST_F(EffectsTest, APictureSequenceReportsEachFrameAndItsEnd) {
  engine::Node& node = Make(R"(<node><Image/><PictureSequence frameRate="10">
      <picture value="icons/star"/><picture value="icons/cup"/><picture value="icons/timer"/>
      </PictureSequence></node>)");
  auto& sequence = *node.Get<PictureSequence>();
  std::vector<int> shownFrames;
  bool isDone = false;
  sequence.Listen(sequence.FrameShown, [&](int frame) { shownFrames.push_back(frame); });
  sequence.Listen(sequence.Done, [&] { isDone = true; });
  sequence.PlaySequence();
  RunSeconds(0.15f);
  EXPECT_EQ(node.Get<engine::Image>()->PictureName(), "icons/cup");
  sequence.PlaySequence();
  // A frame lasts 0.1 seconds. After the restart the pictures appear at 0, 0.1 and 0.2 seconds,
  // but the end is reported only at 0.3, when the last one has had its full time. At 0.28 seconds
  // the sequence is therefore not done.
  RunSeconds(0.28f);
  EXPECT_THAT(shownFrames, testing::ElementsAre(0, 1, 0, 1, 2)) << "it began again";
  EXPECT_FALSE(isDone);
  RunSeconds(0.1f);
  EXPECT_EQ(shownFrames.size(), 5u);
  EXPECT_TRUE(isDone);
}

// --- times and amounts

TEST(CountdownText, ShowsTheTwoLargestUnits) {
  // Smaller units are cut off, not rounded: 192600 seconds are 2 days and 5.5 hours, shown as 5.
  // The second unit has two digits. Zero still gives a text, and only a negative time gives an
  // empty one.
  for (const auto& [seconds, text] : {std::pair{192600.0, "2d 05h"},
                                      {86400.0, "1d 00h"},
                                      {86399.5, "23h 59m"},
                                      {3660.0, "1h 01m"},
                                      {3600.0, "1h 00m"},
                                      {3599.0, "59m 59s"},
                                      {0.0, "0m 00s"},
                                      {-0.1, ""}})
    EXPECT_EQ(FormatCountdown(base::TimeSpan::FromSeconds(seconds), {"d", "h", "m", "s"}), text);
}

TEST(CounterText, CutsOffAfterOneDecimal) {
  // Digits are dropped instead of rounded, so 999999 stays below a million as 999,9K. A decimal of
  // zero is left out: 1050000 is 1.05 million, cut to 1.0 and shown as 1M.
  for (const auto& [amount, text] : {std::pair{999, "999"},
                                     {1000, "1K"},
                                     {12399, "12,3K"},
                                     {999999, "999,9K"},
                                     {1050000, "1M"},
                                     {1250000, "1,2M"}})
    EXPECT_EQ(FormatCounter(amount, {"{0}{1}{2}", "K", "M", ","}), text);
  // The pattern lets a language put the unit first. Without a fourth string the decimal separator
  // is a point, and the last argument adds the plus sign.
  EXPECT_EQ(FormatCounter(1500, {"{2} {1}{0}", "K", "M"}, true), "K 1.5+");
}

class CountdownTest : public test::UiTest {
 protected:
  void Start() {
    // The countdown asks for the remaining time through the first callback, so a test moves the
    // clock by changing the field. The second callback counts the reported ends.
    _countdown.Start([this] { return base::TimeSpan::FromSeconds(_secondsLeft); }, [this] { ++_ends; });
  }

  engine::Node& _node = Make("<use layout='layouts/controls/countdown'><Countdown hidesAtEnd='true'/></use>");
  Countdown& _countdown = *_node.Get<Countdown>();
  const engine::Text& _text = *_node.GetInChildren<engine::Text>();
  double _secondsLeft = 62;
  int _ends = 0;
};

TEST_F(CountdownTest, FollowsTheClockAndTheLanguage) {
  Start();
  EXPECT_EQ(_text.GetText(), "1m 02s");
  _secondsLeft = 7200;
  RunFrames(2);
  EXPECT_EQ(_text.GetText(), "2h 00m");
  const float iconAndMargins = 38;
  // The node's width has to follow the text, which changes its length with the time and the
  // language.
  EXPECT_NEAR(_node.Size().x, _text.PreferredWidth() + iconAndMargins, 0.01);
  _texts.localization.SetLanguage("ar");
  // The hours come last in the string here. Both forms of the digit are accepted, since the test
  // is about the order and not about the numerals.
  const auto endsWithTwoHours = testing::AnyOf(testing::EndsWith("2"), testing::EndsWith("٢"));
  EXPECT_THAT(_text.GetText(), endsWithTwoHours) << "Arabic is read from right to left";
}

TEST_F(CountdownTest, ReportsItsEndOnceAndHides) {
  Start();
  _secondsLeft = -1;
  // Several frames pass after the end, so a countdown that reported it in each frame would be
  // noticed.
  RunFrames(3);
  EXPECT_EQ(_ends, 1);
  EXPECT_FALSE(_node.IsSelfActive());
}

TEST_F(CountdownTest, EndsImmediatelyIfTheTimeIsAlreadyOver) {
  _secondsLeft = -5;
  Start();
  // No frame has run, so the report must come from the start itself.
  EXPECT_EQ(_ends, 1);
}

}  // namespace
}  // namespace ui
