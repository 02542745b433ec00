#include <gmock/gmock.h>

#include <algorithm>

#include "engine/draw/image.h"
#include "engine/draw/particles.h"
#include "engine/text/text.h"
#include "tests/support/ui_test.h"
#include "ui/effects/gradient_effects.h"
#include "ui/effects/particle_effect.h"
#include "ui/effects/picture_sequence.h"
#include "ui/effects/reveal_widget.h"
#include "ui/texts/countdown_text.h"
#include "ui/texts/counter_text.h"

namespace ui {
namespace {

class EffectsTest : public test::UiTest {
 protected:
  const engine::Mesh& MeshOf(const std::string& effect) {
    return Make("<node size='200 100'><Image/>" + effect + "</node>").Get<engine::Image>()->GetMesh();
  }
};

TEST_F(EffectsTest, ALinearGradientHasABandBetweenEachTwoStops) {
  engine::Node& node = Make("<node size='200 100'><Image/><VardGradientMeshEffect type='vertical'/></node>");
  auto& gradient = *node.Get<VardGradientMeshEffect>();
  const auto mesh = [&] { return node.Get<engine::Image>()->GetMesh(); };
  gradient.SetPoints({{0, {1, 0, 0, 1}}});
  EXPECT_EQ(mesh().vertices[0].colour, 0xFFFFFFFF);
  gradient.SetPoints({{-0.2f, {0.5f, 0.7f, 2, 1}}, {0.25f, {0, 0, 1, 1}}, {1.5f, {0, 0, 0, 0}}});
  ASSERT_EQ(mesh().vertices.size(), 6u);
  EXPECT_EQ(mesh().triangles.size(), 12u);
  // 0.5 and 0.7 become 128 and 178, because halves are rounded to even numbers.
  EXPECT_EQ(mesh().vertices[0].colour, 0xFFFFB280);
  EXPECT_EQ(mesh().vertices[0].position, (base::Vec2{-100, -50}));
  EXPECT_EQ(mesh().vertices[3].position, (base::Vec2{100, -25}));
  EXPECT_EQ(mesh().vertices[5].position, (base::Vec2{100, 50}));
  gradient.SetType(VardGradientType::HorizontalLinear);
  EXPECT_EQ(mesh().vertices[3].position, (base::Vec2{-50, 50}));
}

TEST_F(EffectsTest, ARadialGradientFansOutFromTheMiddle) {
  const auto radial = [&](const std::string& count, const std::string& more = "") {
    return MeshOf("<VardRadialGradientMeshEffect pointsCount='" + count + "'><stop position='0.3'/>" + more +
                  "<stop position='1' color='#000'/></VardRadialGradientMeshEffect>");
  };
  EXPECT_EQ(radial("2").vertices.size(), 4u);
  const engine::Mesh mesh = radial("4");
  ASSERT_EQ(mesh.vertices.size(), 5u);
  EXPECT_EQ(mesh.triangles.size(), 12u);
  const base::Vec2 places[] = {{0, 0}, {100, 0}, {0, 50}, {-100, 0}, {0, -50}};
  for (std::size_t i = 0; i < 5; ++i) EXPECT_LT((mesh.vertices[i].position - places[i]).Length(), 0.01) << i;
  const engine::Mesh rings = radial("8", "<stop position='0.5'/>");
  EXPECT_EQ(rings.triangles.size(), 3u * (8 + 16));
  EXPECT_NEAR(rings.vertices[10].position.x, rings.vertices[10].position.y, 0.01) << "at 45 degrees";
}

TEST_F(EffectsTest, StopsByKeyFollowTheThemeUnlessToldNotTo) {
  const auto make = [&](const std::string& fields) {
    return Make("<node size='9 9'><Image/><VardGradientMeshEffect " + fields +
                "><stop key='toast_background'/><stop position='1' "
                "key='unknown'/></VardGradientMeshEffect></node>")
        .Get<engine::Image>();
  };
  engine::Image *following = make(""), *manual = make("manualInitialize='true'");
  const auto light = manual->GetMesh().vertices[0].colour;
  EXPECT_EQ(following->GetMesh().vertices[2].colour, 0u);
  _themes.SetTheme(ThemeState::Black);
  manual->InvalidateMesh();
  EXPECT_EQ(manual->GetMesh().vertices[0].colour, light);
  EXPECT_EQ(following->GetMesh().vertices[0].colour, _modules.GetColor("toast_background")->ToRgba8());
  EXPECT_NE(following->GetMesh().vertices[0].colour, light);
}

TEST_F(EffectsTest, ATrailIsBornByDistanceAndStaysBehind) {
  engine::Node& node = Make(
      "<node><ParticleEffect/><Particles loops='true' trails='true' perDistance='0.1' lifetime='2 "
      "2'/></node>");
  auto& effect = *node.Get<ParticleEffect>();
  auto& particles = *node.Get<engine::Particles>();
  RunFrames(1);
  effect.Play();
  RunSeconds(1.5f);
  EXPECT_EQ(particles.Count(), 0u);
  node.SetX(105);
  RunFrames(1);
  EXPECT_EQ(particles.Count(), 10u);
  const auto& last = particles.GetMesh().strokes.back();
  EXPECT_NEAR((last.from.x + last.to.x) / 2, -94.5, 0.1);
  effect.Stop();
  node.SetX(0);
  RunSeconds(1);
  EXPECT_EQ(particles.Count(), 10u);
  RunSeconds(1.1f);
  EXPECT_FALSE(effect.IsPlaying());
}

TEST_F(EffectsTest, SparksAreBornOnTheOpaquePartsOfAPictureGrowAndFadeAway) {
  engine::Node& node = Make(R"(<node>
      <node name="dot" position="50 0" size="100 100"><Image picture="confetti/dot"/></node>
      <node name="sparks"><ParticleEffect/>
        <Particles burst="300" lifetime="4 4" size="8 8" angle="0 0" growIn="0.5"/></node></node>)");
  auto& effect = *node.GetInChildren<ParticleEffect>();
  auto& particles = *node.GetInChildren<engine::Particles>();
  effect.SetShape(*node.GetInChildren<engine::Image>());
  EXPECT_NEAR(effect.node().Position().x, 50, 0.01);
  effect.PlayAndFade(1, 1);
  RunSeconds(1);
  for (const engine::Stroke& spark : particles.GetMesh().strokes) {
    ASSERT_LT(((spark.from + spark.to) / 2).Length(), 53);
    ASSERT_NEAR(spark.to.x - spark.from.x, 4, 0.2);
  }
  RunSeconds(0.5f);
  EXPECT_EQ(particles.Count(), 300u);
  EXPECT_NEAR(particles.StateColour().a, 0.5, 0.05);
  RunSeconds(0.6f);
  EXPECT_FALSE(effect.IsPlaying());
}

TEST_F(EffectsTest, ABurstFromTheEdgesFliesOutwardsAndSlowsDown) {
  auto& particles = *Make(R"(<node size="100 40"><Particles playsWhenShown="true" burst="20" area="edges"
      direction="90 90" speed="100 100" drag="5" lifetime="3 3" angle="0 0"/></node>)")
                         .Get<engine::Particles>();
  RunSeconds(2);
  ASSERT_EQ(particles.GetMesh().strokes.size(), 20u);
  for (const engine::Stroke& spark : particles.GetMesh().strokes)
    EXPECT_NEAR(std::abs(spark.from.y), 40, 1.5);
}

TEST_F(EffectsTest, APictureSequenceTellsEveryFrameAndItsEnd) {
  engine::Node& node = Make(R"(<node><Image/><PictureSequence frameRate="10">
      <picture value="icons/star"/><picture value="icons/cup"/><picture value="icons/timer"/>
      </PictureSequence></node>)");
  auto& film = *node.Get<PictureSequence>();
  std::string heard;
  film.Listen(film.FrameShown, [&](int frame) { heard += std::to_string(frame); });
  film.Listen(film.Done, [&] { heard += "."; });
  film.PlaySequence();
  RunSeconds(0.15f);
  EXPECT_EQ(node.Get<engine::Image>()->PictureName(), "icons/cup");
  film.PlaySequence();
  RunSeconds(0.28f);
  EXPECT_EQ(heard, "01012");
  RunSeconds(0.1f);
  EXPECT_EQ(heard, "01012.");
}

struct PlainWidget final : AbstractWidgetController {
  engine::OpacityGroup& Group() const override { return *node().Get<engine::OpacityGroup>(); }
  engine::Node& ContentParent() const override { return node(); }
  void Subscribe() override {}
  void Unsubscribe() override {}
  void Show() override { node().SetActive(true); }
  void Hide() override {}
};

TEST_F(EffectsTest, AWidgetRisesAsItAppears) {
  auto& widget = Make("<node><OpacityGroup/></node>").Add<PlainWidget>();
  RevealWidget(widget, {.Fade = 0.6f});
  EXPECT_EQ(widget.Group().Alpha(), 0);
  EXPECT_EQ(widget.node().Position().y, -24);
  RunSeconds(0.7f);
  EXPECT_EQ(widget.Group().Alpha(), 1);
  EXPECT_EQ(widget.node().Position().y, 0);
}

// --- times and amounts

TEST(CountdownText, ShowsTheTwoLargestUnits) {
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
  for (const auto& [amount, text] : {std::pair{999, "999"},
                                     {1000, "1K"},
                                     {12399, "12,3K"},
                                     {999999, "999,9K"},
                                     {1050000, "1M"},
                                     {1250000, "1,2M"}})
    EXPECT_EQ(FormatCounter(amount, {"{0}{1}{2}", "K", "M", ","}), text);
  EXPECT_EQ(FormatCounter(1500, {"{2} {1}{0}", "K", "M"}, true), "K 1.5+");
}

TEST_F(EffectsTest, ACountdownFollowsClockAndLanguageAndEndsOnce) {
  engine::Node& node = Make("<use layout='layouts/controls/countdown'><Countdown hidesAtEnd='true'/></use>");
  auto& countdown = *node.Get<Countdown>();
  const auto& text = *node.GetInChildren<engine::Text>();
  double left = 62;
  int ends = 0;
  countdown.Start([&] { return base::TimeSpan::FromSeconds(left); }, [&] { ++ends; });
  EXPECT_EQ(text.GetText(), "1m 02s");
  left = 7200;
  RunFrames(2);
  EXPECT_EQ(text.GetText(), "2h 00m");
  EXPECT_NEAR(node.Size().x, text.PreferredWidth() + 38, 0.01);
  _texts.localization.SetLanguage("ar");
  EXPECT_THAT(text.GetText(), testing::AnyOf(testing::EndsWith("2"), testing::EndsWith("٢")));
  left = -1;
  RunFrames(3);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(node.IsSelfActive());
  countdown.Start([] { return base::TimeSpan::FromSeconds(-5); }, [&] { ++ends; });
  EXPECT_EQ(ends, 2);
}

}  // namespace
}  // namespace ui
