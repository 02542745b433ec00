// Tests how number pads look and where they are placed. If the environment variable SUDOKU_PICTURES names a
// folder, screenshots are saved there.
#include "engine/controls/snap_pager.h"
#include "tests/game/screen/board_on_screen.h"
#include "tests/game/screen/number_pad_fixture.h"

namespace game::tests {
namespace {

using enum SettingsItemType;

using PadTest = NumberPadFixture;

// Describes how a digit button looks, for example "digit, pale".
std::string DescribeButton(const engine::Node& button) {
  const auto* digit = button.FindDeep("text")->Get<engine::Text>();
  const auto* dot = button.FindDeep("dot")->Get<engine::Image>();
  if (!digit->IsVisible()) return "hidden";
  const float opacity = digit->GetColour().a;
  if (opacity < 0.3f) return "used up";
  std::string description = "digit";
  if (opacity < 1) description += ", pale";
  if (dot->IsEnabled()) description += ", dot";
  return description;
}

class PadLookTest : public PadTest {
 protected:
  PadLookTest() {
    _rules.fastMode = true;
    Open(CreateSampleLevel(GameMode::Classic), {DisableUsedNumbers});
  }
  std::string DescribeDigit(int digit) { return DescribeButton(DigitButton(digit)); }
  base::Colour ColourOfDigit(int digit) {
    return DigitButton(digit).FindDeep("text")->Get<engine::Text>()->GetColour();
  }
  float OpacityOfTools() { return Find("tools").Get<engine::OpacityGroup>()->Alpha(); }
  bool IsInteractable(std::string_view name) { return Find(name).Get<engine::Button>()->IsInteractable(); }
  // Chooses the digit 4, which is then entered into each cell that the player taps.
  void HoldFour() {
    _playerSettings.SetValue(NumberFirstInput, true);
    _input.SetNumericInputType(NumericInputType::NumberFirstInput);
    HoldDigit(4);
  }
};

TEST_F(PadLookTest, DigitsHaveAnotherColourForNotes) {
  EXPECT_FALSE(Find("erase").IsActive()) << "the button for fast mode replaces it";
  const base::Colour normalColour = ColourOfDigit(1);
  Tap("notes");
  EXPECT_NE(ColourOfDigit(1), normalColour);
  SaveScreenshot("pad_notes");
}

TEST_F(PadLookTest, IconOfASwitchThatIsOnStaysVisibleInAnotherTheme) {
  Tap("notes");
  for (const ui::ThemeState theme : {ui::ThemeState::Black, ui::ThemeState::White}) {
    _themes.SetTheme(theme);
    RunFrames(1);
    EXPECT_EQ(Find("notes").FindDeep("icon")->Get<engine::Image>()->GetColour(), base::Colour::White());
    EXPECT_EQ(Find("notes").FindDeep("face")->Get<engine::Image>()->GetColour(),
              _themes.CurrentThemePalette().LevelToolOn);
  }
}

TEST_F(PadLookTest, OtherDigitsArePaleInFastMode) {
  Tap("fast_mode");
  TapDigit(4);
  EXPECT_EQ(DescribeDigit(4), "digit");
  EXPECT_EQ(DescribeDigit(5), "digit, pale");
  SaveScreenshot("pad_fast");
}

TEST_F(PadLookTest, HeldDigitHasADotUntilItIsTapped) {
  HoldFour();
  EXPECT_EQ(DescribeDigit(4), "digit, dot");
  EXPECT_EQ(DescribeDigit(5), "digit, pale");
  SaveScreenshot("pad_chosen");
  TapDigit(4);
  EXPECT_EQ(DescribeDigit(4), "digit");
  EXPECT_EQ(DescribeDigit(5), "digit");
}

TEST_F(PadLookTest, DigitIsMarkedAsUsedUpAfterItsLastCopy) {
  PlaceAllCopies(Model(), 3);
  EXPECT_EQ(DescribeDigit(3), "used up");
  EXPECT_EQ(DescribeDigit(4), "digit");
  SaveScreenshot("pad_used");
}

TEST_F(PadLookTest, SkipButtonReplacesTheDigitsDuringAutocomplete) {
  _input.AddInactivityReason(InactivityReason::Autocomplete);
  _board->SetSkipAutocompleteButton(true, [] {});
  EXPECT_EQ(DescribeDigit(4), "hidden");
  EXPECT_EQ(OpacityOfTools(), 1);
  EXPECT_TRUE(IsInteractable("skip"));
  SaveScreenshot("pad_skip");
  _input.SetPaused(true);
  _input.SetPaused(false);
  EXPECT_EQ(OpacityOfTools(), 1) << "also after a pause";
  EXPECT_TRUE(IsInteractable("skip"));
}

TEST_F(PadLookTest, StaysLockedWhileAnyInactivityReasonRemains) {
  _input.AddInactivityReason(InactivityReason::Autocomplete);
  std::vector<bool> changes;
  const auto subscription = _input.Model().InteractableChanged.Subscribe(
      [&](bool isInteractable) { changes.push_back(isInteractable); });
  _input.AddInactivityReason(InactivityReason::Common);
  EXPECT_EQ(DescribeDigit(4), "digit, pale");
  EXPECT_FLOAT_EQ(OpacityOfTools(), 0.4f);
  SaveScreenshot("pad_covered");
  _input.RemoveInactivityReason(InactivityReason::Common);
  EXPECT_FALSE(_input.Interactable());
  _input.RemoveInactivityReason(InactivityReason::Autocomplete);
  EXPECT_TRUE(IsInteractable("undo"));
  EXPECT_EQ(changes, (std::vector{false, false, true}));
}

class PadToolsTest : public PadTest {
 protected:
  PadToolsTest() { Open(CreateSampleLevel(GameMode::Classic)); }
};

TEST_F(PadToolsTest, ButtonLooksPressedOnlyWhileItCanBeTapped) {
  for (const char* tool : {"undo", "erase", "notes", "hint"}) {
    SCOPED_TRACE(tool);
    const engine::Image& pressedLook = *Find(tool).FindDeep("press")->Get<engine::Image>();
    Press(Find(tool));
    EXPECT_TRUE(pressedLook.IsEnabled());
    _engine.GetInput().Move(0, PixelsOf(DigitButton(1)));
    RunFrames(1);
    EXPECT_FALSE(pressedLook.IsEnabled()) << "the finger has left the button";
    Release();

    _input.SetPaused(true);
    Press(Find(tool));
    EXPECT_FALSE(pressedLook.IsEnabled()) << "the level is paused";
    Release();
    _input.SetPaused(false);
  }
  EXPECT_EQ(_soundsAndPopups, Log{}) << "no tool was used";
}

TEST_F(PadToolsTest, HintButtonReportsPauses) {
  std::vector<bool> changes;
  const auto subscription = Find("hint").Get<HintButton>()->OnInteractableChanged.Subscribe(
      [&](bool isInteractable) { changes.push_back(isInteractable); });
  Tap("hint");
  _input.SetPaused(true);
  _input.SetPaused(false);
  EXPECT_EQ(changes, (std::vector{false, true})) << "the tap isn't reported";
}

// Sixteen digits need two pages.
class GiantPadTest : public PadTest {
 protected:
  GiantPadTest() { Open(CreateGiantLevel()); }
  engine::SnapPager& Pager() { return *Find("pager").Get<engine::SnapPager>(); }
  std::optional<int> ChosenDigit() { return _input.NumberFirstInput(); }
  // Drags a finger sideways, starting on the button for digit 5.
  void Drag(float distance) {
    const base::Vec2 start = PixelsOf(DigitButton(5));
    PressAt(start);
    DragFinger(start, {distance, 0});
    Release();
    RunSeconds(0.5f);
  }
};

TEST_F(GiantPadTest, HasTwoPagesUntilANormalLevelStarts) {
  EXPECT_EQ(Pager().CountPages(), 2);
  EXPECT_TRUE(Find("dots").IsActive());
  EXPECT_EQ(DigitButton(16).FindDeep("text")->Get<engine::Text>()->GetText(), "G");
  Drag(-300);
  EXPECT_EQ(Pager().Page(), 1);

  Open(CreateSampleLevel(GameMode::Classic));
  EXPECT_EQ(Pager().CountPages(), 1);
  EXPECT_EQ(Pager().Page(), 0);
  EXPECT_FALSE(Find("dots").IsActive());
  EXPECT_FALSE(DigitButton(10).IsActive());

  Open(CreateGiantLevel());
  EXPECT_EQ(Pager().CountPages(), 2);
}

TEST_F(GiantPadTest, ChosenDigitIsForgottenOnTheNextPage) {
  Open(CreateGiantLevel(), {NumberFirstInput});
  HoldDigit(5);
  EXPECT_EQ(ChosenDigit(), 5);
  Drag(300);
  EXPECT_EQ(Pager().Page(), 0) << "there is no previous page";
  Drag(-300);
  EXPECT_EQ(Pager().Page(), 1);
  EXPECT_EQ(ChosenDigit(), std::nullopt);
  SaveScreenshot("pad_sixteen");
}

TEST_F(GiantPadTest, DotBelowTheDigitsTurnsThePage) {
  UiTest::Tap(*Find("dots").GetAllInChildren<engine::Toggle>().back()->node().FindDeep("off"));
  RunSeconds(0.5f);
  EXPECT_EQ(Pager().Page(), 1);
  EXPECT_EQ(DigitAt(0, 0), 0) << "no digit was entered";
}

TEST_F(GiantPadTest, PageCanBeTurnedWhileAnotherFingerPressesAButton) {
  struct Case {
    const char* name;
    float secondsBeforeSwipe;
    int frameOfOtherPress;
  };
  constexpr int OtherFinger = 2;
  const base::Vec2 start = PixelsOf(DigitButton(5));
  for (const auto& [name, secondsBeforeSwipe, frameOfOtherPress] :
       {Case{"the other finger presses during the swipe", 0, 4}, {"the swiping finger has rested", 1, 1}}) {
    SCOPED_TRACE(name);
    Pager().JumpToPage(0);
    PressAt(start);
    RunSeconds(secondsBeforeSwipe);
    for (int frame = 1; frame <= 10; ++frame) {
      if (frame == frameOfOtherPress) _engine.GetInput().Press(OtherFinger, PixelsOf(Find("undo")));
      _engine.GetInput().Move(0, start - base::Vec2{30 * static_cast<float>(frame), 0});
      RunFrames(1);
    }
    _engine.GetInput().Release(OtherFinger);
    Release();
    RunSeconds(0.5f);
    EXPECT_EQ(Pager().Page(), 1);
  }
  Pager().JumpToPage(0);
  TapDigit(5);
  EXPECT_EQ(DigitAt(0, 0), 5) << "the digit button works again";
}

TEST_F(PadTest, TapsJustAboveAndBelowADigitButtonEnterItsDigit) {
  Open(CreateSampleLevel(GameMode::Classic));
  const engine::Node& button = DigitButton(5);
  const float upperEdge = button.LocalRect().Max().y, lowerEdge = button.LocalRect().y;
  struct Case {
    float height;
    int enteredDigit;
  };
  for (const auto& [height, enteredDigit] :
       {Case{upperEdge + 9, 5}, Case{upperEdge + 11, 0}, Case{lowerEdge - 15, 5}, Case{lowerEdge - 17, 0}}) {
    SCOPED_TRACE(height);
    PressAt(engine::WorldToScreen(_engine, button.WorldTransform().Apply({0, height})));
    Release();
    EXPECT_EQ(DigitAt(0, 0), enteredDigit);
    Tap("undo");
  }
}

TEST_F(PadTest, DigitButtonsAreSmallerIfAnAdvertisementNeedsSpace) {
  Open(CreateSampleLevel(GameMode::Classic));
  const auto buttonHeight = [&] { return DigitButton(1).Size().y; };
  EXPECT_EQ(buttonHeight(), 76);
  constexpr float RemainingHeight = 135;
  _pad->SetSize(engine::Axis::Vertical, RemainingHeight);
  RunFrames(1);
  EXPECT_EQ(buttonHeight(), 50);
}

TEST_F(PadTest, LandscapeAboveTheToolsIsAsHighAsPossible) {
  Open(CreateSampleLevel(GameMode::Classic));
  _input.SetBannerHeight(0);
  const auto expectGaps = [&](float padHeight, float toolsGap, float otherGaps) {
    SCOPED_TRACE(padHeight);
    _pad->SetSize(engine::Axis::Vertical, padHeight);
    RunFrames(1);
    const base::Rect pad = _pad->LocalRect();
    const base::Rect digit = DigitButton(1).BoundsIn(*_pad);
    const base::Rect tools = Find("tools").BoundsIn(*_pad);
    EXPECT_NEAR(pad.Max().y - digit.Max().y, otherGaps, 0.1f);
    EXPECT_NEAR(digit.y - tools.Max().y, toolsGap, 0.1f);
    EXPECT_NEAR(tools.y - pad.y, otherGaps, 0.1f);
  };
  expectGaps(309, 155, 10);
  expectGaps(230, 100, 10);
  expectGaps(172, 30, 17);
}

TEST_F(PadTest, BannerHeightIsThatOfTheLayoutByDefault) {
  constexpr float UsesLayout = -1, HeightInLayout = 24;
  Open(CreateSampleLevel(GameMode::Classic));
  _input.SetBannerHeight(59);
  EXPECT_EQ(_input.BannerHeight(), 59);
  _input.SetBannerHeight(UsesLayout);
  EXPECT_EQ(_input.BannerHeight(), HeightInLayout);
}

// Creates an empty board of 6 × 6 cells.
LevelConfig CreateSmallLevel() {
  constexpr int Width = 6, BoxWidth = 3, BoxHeight = 2;
  LevelConfig level;
  level.Width = level.Height = level.MaxNumber = Width;
  level.NonetWidth = BoxWidth;
  level.NonetHeight = BoxHeight;
  for (int cell = 0; cell < Width * Width; ++cell) {
    const int row = cell / Width;
    const int shiftOfRow = BoxWidth * (row % BoxHeight) + row / BoxHeight;
    level.CellsData.push_back((shiftOfRow + cell) % Width + 1);
  }
  level.CellsVisibilityData.resize(Width * Width);
  return level;
}

class TabletPadTest : public NumberPadFixture {
 protected:
  TabletPadTest() : NumberPadFixture(test::Tablet, true) {}

  base::Rect BoundsOfDigit(int digit) { return DigitButton(digit).BoundsIn(_canvas); }
  bool IsInBubble(int digit) { return DigitButton(digit).Find("bubble")->IsActive(); }
};

TEST_F(TabletPadTest, DigitsFormAGridThatFillsThePad) {
  SetPad(TabletInLandscape);
  struct Case {
    LevelConfig level;
    int columns;
    float rows, gapBetweenRows;
  };
  const Case cases[] = {
      {.level = CreateGiantLevel(), .columns = 4, .rows = 4, .gapBetweenRows = 8},
      {.level = CreateSmallLevel(), .columns = 3, .rows = 2, .gapBetweenRows = 12},
      {.level = CreateSampleLevel(GameMode::Classic), .columns = 3, .rows = 3, .gapBetweenRows = 12}};
  for (const auto& [level, columns, rows, gapBetweenRows] : cases) {
    SCOPED_TRACE(level.MaxNumber);
    Open(level, {DisableUsedNumbers});
    EXPECT_EQ(BoundsOfDigit(1).y, BoundsOfDigit(columns).y) << "they must be in the same row";
    const base::Rect grid = Find("keys").BoundsIn(_canvas);
    const base::Rect lastButton = BoundsOfDigit(level.MaxNumber);
    EXPECT_NEAR(lastButton.Max().x, grid.Max().x, 0.1f);
    EXPECT_NEAR(lastButton.y, grid.y, 0.1f);
    EXPECT_NEAR(grid.height, rows * lastButton.height + (rows - 1) * gapBetweenRows, 0.1f);
  }
  SaveScreenshot("pad_landscape");
}

TEST_F(TabletPadTest, KeepsItsStateWhenTheTabletIsRotated) {
  SetPad(TabletInLandscape);
  Open(CreateSampleLevel(GameMode::Classic), {DisableUsedNumbers});
  PlaceAllCopies(Model(), 3);
  Tap("notes");
  SetPad(Tablet);
  RunFrames(1);
  EXPECT_TRUE(Find("notes").Get<engine::Toggle>()->IsOn());
  Tap("notes");
  EXPECT_EQ(DescribeButton(DigitButton(3)), "used up");
}

TEST_F(TabletPadTest, PressedDigitStaysOnItsButtonIfItCannotBeHeld) {
  SetPad(TabletInLandscape);
  Open(CreateSampleLevel(GameMode::Classic));
  Press(DigitButton(5));
  EXPECT_EQ(DescribeButton(DigitButton(5)), "digit");
  EXPECT_FALSE(IsInBubble(5));
}

TEST_F(TabletPadTest, HeldDigitIsInABubbleUntilItIsChosen) {
  SetPad(TabletInLandscape);
  Open(CreateSampleLevel(GameMode::Classic), {NumberFirstInput});
  Press(DigitButton(5));
  RunSeconds(0.1f);
  EXPECT_TRUE(IsInBubble(5));
  EXPECT_EQ(DescribeButton(DigitButton(5)), "hidden");
  SaveScreenshot("pad_lifted");

  RunSeconds(0.5f);
  EXPECT_FALSE(IsInBubble(5));
  EXPECT_EQ(DescribeButton(DigitButton(5)), "digit, dot") << "the dot marks the chosen digit";
  Release();
  TapDigit(5);
  EXPECT_FALSE(IsInBubble(5));
  EXPECT_EQ(DescribeButton(DigitButton(5)), "digit") << "the tap must deselect the digit";
}

TEST_F(TabletPadTest, UnknownDigitIsReportedOnlyInLandscape) {
  constexpr int UnknownDigit = 17;
  SetPad(Tablet);
  Open(CreateSampleLevel(GameMode::Classic));
  _input.SetNumberVisible(UnknownDigit, false);
  SetPad(TabletInLandscape);
  _log.Expect("NumberButton with number \"17\" not found!");
  _input.SetNumberVisible(UnknownDigit, false);
}

TEST_F(TabletPadTest, HidingAMissingDigitDoesNotChangeTheOtherButtons) {
  SetPad(Tablet);
  Open(CreateSampleLevel(GameMode::Classic));
  for (const int missingDigit : {0, 10, 17}) _input.SetNumberVisible(missingDigit, false);
  for (int digit = 1; digit <= 9; ++digit) EXPECT_EQ(DescribeButton(DigitButton(digit)), "digit");
}

}  // namespace
}  // namespace game::tests
