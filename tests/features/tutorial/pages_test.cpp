#include "core/services/project_context.h"
#include "engine/canvas/layout_system.h"
#include "engine/input/input.h"
#include "features/tutorial/animations/classic_animations.h"
#include "features/tutorial/animations/killer_animations.h"
#include "features/tutorial/rules/tutorial_contents.h"
#include "features/tutorial/screens/tutorial_window.h"
#include "tests/features/tutorial/rules_scenario.h"
#include "ui/texts/localized_text.h"

namespace tutorial {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class PagesTest : public RulesScenario {
 protected:
  int Page() const { return Find<TutorialScroll>().CurrentPage() + 1; }
  // Swipes to the right by a number of pages. Calls the scroll view directly, because the engine would ignore
  // the shortest swipes.
  void Swipe(float pages, double thenSeconds = 0.6) {
    const base::Vec2 way{pages * static_cast<float>(Engine().GetDevice().Width()), 0};
    engine::Pointer finger{.position = way, .delta = way};
    auto& scroll = Find<TutorialScroll>();
    scroll.OnDragBegin(finger);
    scroll.OnDrag(finger);
    scroll.OnDragEnd(finger);
    Wait(thenSeconds);
  }
  engine::Node& Part(std::string_view name) const {
    return *Find<TutorialWindowViewNew>().node().FindDeep(name);
  }
  float AlphaOf(std::string_view name) const { return Part(name).Get<engine::OpacityGroup>()->Alpha(); }

  double SecondsOf(BaseTutorialPageAnimation& animation) {
    animation.Reset();
    EXPECT_TRUE(animation.IsFinished());
    animation.Play();
    int frames = 0;
    for (; !animation.IsFinished() && frames < 600; ++frames) Engine().Frame();
    return (frames - 1) / 60.0;  // the first frame is at time 0
  }
};

TEST_F(PagesTest, TurnWithEveryDragThatCanBeSeen) {
  MeetTheRules();
  Told();
  for (const float tooLittle : {-0.005f, 0.5f}) Swipe(tooLittle);
  EXPECT_THAT(Told(), IsEmpty());
  Swipe(-0.02f);
  EXPECT_EQ(Title(), "Place a number");
  Swipe(-0.05f, 0.2);
  Swipe(-0.05f);
  EXPECT_EQ(Page(), 4) << "a swipe during a move goes on in its own direction";
  Swipe(-0.5f);
  Do("drag words 80 0 0.2");
  Wait(0.6);
  for (const char* upwards : {"40 -80", "-40 -80", "-40 80"}) {
    Do("drag picture " + std::string(upwards) + " 0.2");
    Wait(0.6);
  }
  EXPECT_THAT(Told(), ElementsAre("step classic install 2", "step classic install 3",
                                  "step classic install 4", "step classic install 3"));
}

TEST_F(PagesTest, TwoThumbsTurnOnePage) {
  MeetTheRules();
  engine::Input& input = Engine().GetInput();
  const engine::Node& words = Part("words");
  const base::Vec2 from =
      engine::WorldToScreen(Engine(), words.WorldTransform().Apply(words.LocalRect().Center()));
  const auto way = base::Vec2{-0.2f, 0} * static_cast<float>(Engine().GetDevice().Width());
  for (const int finger : {1, 2}) input.Press(finger, from);
  for (const int finger : {1, 2}) input.Move(finger, from + way);
  for (const int finger : {1, 2}) {
    input.Move(finger, from + way * 1.5f);
    input.Release(finger);
    Wait(0.1);
  }
  Wait(0.6);
  EXPECT_EQ(Page(), 2);
}

TEST_F(PagesTest, ComeFromTheLeftInArabic) {
  setup.options = "--language ar";
  MeetTheRules();
  const float rest = Part("first").Find("picture")->WorldPosition().x;
  Swipe(0.02f, 0.1);
  EXPECT_EQ(Page(), 2);
  const float picture = Part("second").Find("picture")->WorldPosition().x;
  EXPECT_LT(picture, rest);
  EXPECT_LT(Part("second").Find("words")->WorldPosition().x, picture) << "the picture is ahead";
  EXPECT_GT(Part("number").WorldScale().x, 0) << "a board is never mirrored";
}

TEST_F(PagesTest, TheDotsWalkToTheEndAndBack) {
  MeetTheRules();
  std::string pages;
  for (int i = 0; i < 7; ++i) {
    Do("tap stepper");
    Do("tap stepper");  // while the page is still moving
    Wait(0.6);
    pages += std::to_string(Page());
    EXPECT_EQ(Find<ui::Pagination>().Index() + 1, Page());
    EXPECT_EQ(Sees("page_back"), Page() > 1);
    EXPECT_EQ(Read("page_next"), Page() == 4 ? "Done" : "Next");
  }
  EXPECT_EQ(pages, "2343212");
}

TEST_F(PagesTest, ASinglePageHasANextButtonThatDoesNothing) {
  MeetTheRules();
  Part("holder").DestroyChildren();
  engine::Node& pages = engine::CreateLayoutFromText(Engine(), R"(
    <node anchors="fill">
      <DefaultTutorialWindowContentNew scroll="#pages" done="#end" next="#on" previous="#before"/>
      <node name="pages"><OpacityGroup/><TutorialScroll><page picture="#pages" text="#pages"/></TutorialScroll></node>
      <use layout="layouts/controls/main_button" name="end" position="0 100"/>
      <use layout="layouts/controls/main_button" name="on"/>
      <use layout="layouts/controls/main_button" name="before" position="0 -100"/>
    </node>)",
                                                     "single", &Part("holder"));
  auto& content = *pages.Get<AbstractTutorialWindowContent>();
  content.Open(platform::TutorialSource::Install, base::GameMode::Classic);
  content.OnSubscribe([] { FAIL(); });
  Told();
  Tap("on");
  EXPECT_FALSE(Sees("end") || Sees("before") || content.OnEscape());
  EXPECT_THAT(Told(), IsEmpty());
}

TEST_F(PagesTest, ATextScrollsOnlyWhenItIsTooLong) {
  MeetTheRules();
  for (const int words : {100, 3}) {
    std::string text;
    for (int i = 0; i < words; ++i) text += "number ";
    Part("text").Get<engine::Text>()->SetText(text);
    engine::Node& once = engine::CreateLayoutFromText(Engine(), R"(
      <node name="once" size="100 100">
        <TutorialPageScrollEnabler scroll="#once" mask="#once" separator="#line"/>
        <ScrollView content="#all"/> <Mask/> <node name="all"/> <node name="line"/>
      </node>)",
                                                      "once", &Part("holder"));
    once.Find("all")->SetSize({100, 2.0f * static_cast<float>(words)});
    Wait(0.2);
    const bool isLong = words == 100;
    EXPECT_EQ(Part("view").Get<engine::ScrollView>()->isVertical, isLong);
    EXPECT_EQ(AlphaOf("more"), isLong ? 1 : 0);
    EXPECT_EQ(once.Get<engine::ScrollView>()->isVertical, isLong);
    EXPECT_EQ(once.Find("line")->IsActive(), isLong);
  }
}

// --- animations

TEST_F(PagesTest, TheClassicAnimationsTakeTheirTimeAndLeaveTheirResult) {
  MeetTheRules();
  EXPECT_NEAR(SecondsOf(Find<ClassicTutorialAnimationStep1>()), 0.9, 0.02);
  EXPECT_EQ(Part("column").Size(), (base::Vec2{32, 288}));

  Tap("page_next", 0.4 + 1.9);
  EXPECT_LT((Part("finger").WorldPosition() - Part("four").WorldPosition()).Length(), 0.01f);
  auto& number = Find<ClassicTutorialAnimationStep2>();
  number.Stop();
  EXPECT_EQ(AlphaOf("finger"), 0);
  EXPECT_EQ(AlphaOf("selection"), 1) << "the rest stays as it is";
  EXPECT_NEAR(SecondsOf(number), 3.0, 0.02);
  EXPECT_EQ(AlphaOf("placed"), 1);

  Tap("page_next");
  EXPECT_EQ(AlphaOf("placed"), 0) << "a page that was left begins anew";
  EXPECT_NEAR(SecondsOf(Find<ClassicTutorialAnimationStep3>()), 3.8, 0.02);
  for (const char* shown : {"note_2", "note_3", "note_5", "switched_on"})
    EXPECT_EQ(AlphaOf(shown), 1) << shown;
}

TEST_F(PagesTest, TheKillerAnimationsBeginAgainWhenATabletIsTurned) {
  setup.options = "--device tablet";
  MeetTheRules("killer easy");
  Tap("page_next", 0.2);
  EXPECT_FLOAT_EQ(Part("cage").Scale().x, 0.724f) << "until its page has come to rest";
  Wait(0.7);
  EXPECT_FLOAT_EQ(Part("cage").Scale().x, 1);

  Tap("page_next", 0.4 + 0.9);
  Do("rotate");
  Wait(0.5);
  EXPECT_EQ(AlphaOf("answer"), 0);
  EXPECT_NEAR(SecondsOf(Find<KillerTutorialAnimationStep3>()), 1.2, 0.02);
  Do("rotate");
  Wait(0.5);
  EXPECT_EQ(AlphaOf("answer"), 1) << "one that is over stays";
}

TEST_F(PagesTest, TheKillerRulesAlsoComeAsStillPictures) {
  MeetTheRules();
  const auto& contents = core::ProjectContext::Get<TutorialContents>();
  for (const bool isTablet : {false, true}) {
    const auto models = contents.TutorialContentModels(isTablet, false);
    Find<TutorialWindowViewNew>().Open(&models.at(base::TutorialType::KillerSudoku),
                                       platform::TutorialSource::Install, base::GameMode::Killer);
    EXPECT_FALSE(Part("holder").GetInChildren<BaseTutorialPageAnimation>());
    EXPECT_EQ(AlphaOf("answer"), 1);
    EXPECT_EQ(Part("rules").Size().x == 512, isTablet);
  }
}

}  // namespace
}  // namespace tutorial
