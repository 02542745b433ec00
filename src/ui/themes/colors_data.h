// The colours of a theme, grouped by the part of the user interface that they belong to.
#pragma once

#include "base/colour.h"

namespace ui {

// Groups the colours of a theme into plain value types without any logic. ColorsData has no data
// of its own: a Palette holds the nested structs, for example GameButtons as `Buttons`,
// BoardColors as `Board` and GroupColors in `Groups`. The palette file fills them through the
// names listed in palette_fields.inc, so a colour without an entry there can be neither loaded nor
// looked up by name. TextPressedA and the colours of GroupColors are set by separate code in
// palette.cpp instead.
struct ColorsData {
  using Colour = base::Colour;

  struct SettingsPalette {
    Colour ControlColor, TextColor, BackgroundColor, BackgroundSplashColor, HeaderColor, Description,
        SeparatorColor, WhiteButton, ArrowColor, CounterImage, CounterText;
  };
  struct ButtonColors {
    Colour NormalColor, PressedColor;
    // The palette file sets this with the single name "Buttons.TextPressedA", whose value is a
    // plain number: 0.5 is parsed as white with alpha 0.5, and only that alpha is stored here. A
    // theme with "-" in that row keeps the 1.
    float TextPressedA = 1;  // alpha of the text and icon while the button is pressed
  };
  struct GameButtons {
    // SetPressedTextAlpha lists these buttons one by one to give them the same alpha. A button
    // added here must be added there too, or its TextPressedA stays 1.
    ButtonColors DefaultButton, TextButton, SettingsButton, WinTextButton, WinMainButton;
    Colour WinBackColor, WinTextColor;
  };
  struct GeneralPalette {
    Colour LogoColor, Background1Color, Background2Color, CopyrigthColor, NumberControlGrayColor,
        NumberControlTintColor, NumberControlTintGrayColor, NumberControlUnavailableColor,
        WinScreenFrameShadow, WinScreenFieldFrame;
  };
  struct PopupsColors {
    Colour ResumeButtonColor, ContentBackgroundColor, SeparatorColor, BackgroundColor, PressedColor,
        HeaderColor, DescriptionColor, BrightnessSectionImagesColor, PopoverImageColor, PopoverTextColor,
        PopoverShadowColor, HintPopoverColor, HintPopoverTextColor, SmartHintMessageTextColor, HighlightColor,
        Scrim, Shadow;
  };

  // --- the board
  struct EditsColors {
    Colour Default, Lightning;
  };
  struct CellsColors {
    Colour Default, Error, Selected, NearSelected, NumberSelected, Lines, ZoomPopover, ZoomPopoverIos, Border;
  };
  struct EvenOddCellsMarkColors {
    Colour Default, Error, Selected, NearSelected, NumberSelected;
  };
  struct NumbersColors {
    Colour Ok, Const, Error;
  };
  struct KillerCageColors {
    Colour CageColor, SumColor;
  };
  struct MoreLessColors {
    Colour SignColor;
  };
  struct KakuroColors {
    Colour DeadPointFill, DeadPointStroke, SumTextColor;
  };
  struct ControlColors {
    Colour Default, Pressed, PressedTestGameUx, Inactive, PopOverOffBgColor;
  };
  struct MathPuzzle {
    Colour DefaultCell, EmptyCell, Clue, ClueShadow;
  };
  struct BoardColors {
    // The types are qualified where a member has the same name as a type. Without `ColorsData::`,
    // the name would change its meaning within BoardColors, which C++ doesn't allow.
    ColorsData::EditsColors EditsColors;
    ColorsData::CellsColors CellsColors, KakuroCellsColors;
    EvenOddCellsMarkColors EvenCellsMarkColors;
    NumbersColors NumberColors, KakuroNumberColors;
    ColorsData::KillerCageColors KillerCageColors;
    ColorsData::MoreLessColors MoreLessColors;
    ColorsData::KakuroColors KakuroColors;
    ColorsData::ControlColors PauseColors, ControlColors, ControlColorsTablet;
    ColorsData::MathPuzzle MathPuzzle;
    Colour InGameBarViewTextsColor, NotesBackColor;
  };
  // A set of board colours for killer cages. Some themes use several sets to tell adjacent cages apart.
  struct GroupColors {
    // FindGroupField maps each of these colours to a palette key, so a new one needs an entry
    // there. A group that exists answers for all of them: if the palette file sets only
    // "Cages.3.Selected", the other colours of group 3 keep their initial value and don't fall
    // back to CellsColors. That fallback applies only when the whole group is absent.
    Colour Default, Error, Selected, NearSelected, NumberSelected, Lines, ZoomPopover;
  };

  // --- screens
  struct StatisticsColors {
    Colour BackgroundColor, DifficultyTabInactive, DifficultyTabActive, RatingGreyText, ResetButtonActive,
        ResetButtonInactive;
  };
  struct ActionSheetPalette {
    Colour BackgroundColor, NormalColor, PressedColor, SeparatorColor, Title, LockedColor, ProgressText,
        ProgressbarColor, ProgressbarBackground;
  };
  struct UnlockedDifficulty {
    Colour BackgroundColor, SeparatorColor, ShadowColor;
  };
  struct Tutorial {
    Colour BackgroundColor, BackgroundColorTablet, BackgroundColorText, CircleOffColor, NotesColor,
        ControlsColor, TooltipColor, StepColor;
  };
  struct GameInterPalette {
    Colour TimerTextColor, BadgeColor, BadgeColorV3, ProgressBarColor, ProgressBarBackColor, BadgeShadowColor;
  };
  struct AutocompleteColors {
    Colour Background, Color;
  };
  struct DiffProgressColors {
    Colour PopupEmptyStar, WinEmptyStar, CounterBackground, DescriptionText;
  };
  struct SudokuOfTheDay {
    Colour MainScreenBackground, MainScreenButtonBackground, MainScreenButtonText, MainScreenShadow,
        MainScreenPassedIcon;
    Colour LeaderboardAdBackground, LeaderboardBackground, LeaderboardText, LeaderboardTextPlayer,
        LeaderboardPlayerHighlight, LeaderboardSeparator, LeaderboardSegmentationBack,
        LeaderboardSegmentationActiveBack, LeaderboardSegmentationActiveText, LeaderboardTopEntryBackground,
        LeaderboardTopMyEntryBackground, LeaderboardTopBackground, LeaderboardNoConnectionIcon,
        LeaderboardNoConnectionTitle, LeaderboardNoConnectionDescription, LeaderboardNoConnectionLoader,
        LeaderboardDateText;
  };
  struct SegmentedControls {
    Colour Background, SelectedText, DeselectedText;
  };
  struct BestScores {
    Colour MainScreenTitle, MainScreenScore, GameScreenScore, GameScreenPopUpBackground;
  };
  struct Tooltips {
    Colour Background, Text;
  };
  struct TrendColors {
    Colour Better, Worse;
  };
  struct HintColors {
    Colour Target, Alternative, NoteGood, NoteBad, NoteAdd, Scrim, CellTint, Sky, SkyTop, SkyBottom, Meadow,
        MeadowShade, Watcher;
  };
};

}  // namespace ui
