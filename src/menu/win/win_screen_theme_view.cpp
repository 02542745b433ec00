#include "menu/win/win_screen_theme_view.h"

#include <algorithm>
#include <stdexcept>

#include "core/services/project_context.h"
#include "engine/scene/node.h"
#include "ui/themes/game_theme_manager.h"

namespace menu {

using base::Colour;
using base::GameType;
using ui::PaletteColors;

namespace {
constexpr Colour Rgb(std::uint32_t rgb) {
  return Colour::FromRgb(rgb);
}

Colour RoundToByteValues(Colour colour) {
  const auto round = [](float component) {
    return static_cast<float>(base::RoundToInt(std::clamp(component, 0.0f, 1.0f) * 255)) / 255;
  };
  return {round(colour.r), round(colour.g), round(colour.b), round(colour.a)};
}

// Returns the brightest colour of the same hue.
Colour Brighten(Colour colour) {
  constexpr float MinBrightness = 0.01f;
  const float brightness = std::max({colour.r, colour.g, colour.b, MinBrightness});
  return {colour.r / brightness, colour.g / brightness, colour.b / brightness, 1};
}

void SetGradientColours(engine::Image& image, Colour top, Colour middle, Colour bottom) {
  auto material = std::make_shared<engine::Material>(engine::Material::Shader::Gradient);
  material->SetColour("_ColorTop", top);
  material->SetColour("_ColorMiddle", middle);
  material->SetColour("_ColorBottom", bottom);
  image.SetMaterial(std::move(material));
}

// Returns std::nullopt if no feature provides `Colours`.
template <class Colours>
std::optional<WinEventColours> FindColoursIn(GameType gameType) {
  const Colours* colours = core::ProjectContext::GetInstance<Colours>();
  return colours ? colours->FindWinScreenColours(gameType) : std::nullopt;
}

// Returns std::nullopt if the level doesn't belong to an event.
std::optional<WinEventColours> FindEventColours(GameType gameType) {
  switch (gameType) {
    case GameType::Default:
    case GameType::DailyChallenge:
    case GameType::MathPuzzle:
    case GameType::SudokuOfTheDay:
      return std::nullopt;
    case GameType::LiveOps:
      return FindColoursIn<ILiveOpsWinColours>(gameType);
    case GameType::EventsLimited:
      return FindColoursIn<IWinEventColours>(gameType);
    default:
      throw std::out_of_range("winScreenMode");
  }
}

WinScreenHelper::Colours GetEventBackground(GameType gameType, const WinEventColours& event) {
  const bool isSeasonalEvent = gameType == GameType::LiveOps;
  return {.Top = event.GradientBottom,
          .Middle = isSeasonalEvent ? event.GradientTop : event.GradientCenter,
          .Bottom = event.GradientBottom,
          .BehindButtons = isSeasonalEvent ? event.GradientBottom : event.GradientTop};
}
}  // namespace

WinScreenHelper::Colours WinScreenHelper::GetDefaultColors(bool dark) {
  return dark ? Colours{Rgb(0x000000), Rgb(0x175AB4), Rgb(0x05142F), Rgb(0x05062F)}
              : Colours{Rgb(0x0080F1), Rgb(0x2BBCFF), Rgb(0x0080F1), Rgb(0x0080F1)};
}

WinScreenHelper::Colours WinScreenHelper::GetBestScoreNoPreviewColors(bool dark) {
  return dark ? Colours{Rgb(0x175AB4), Rgb(0x175AB4), Rgb(0x05142F), Rgb(0x05062F)}
              : Colours{Rgb(0x2BBCFF), Rgb(0x2BBCFF), Rgb(0x0080F1), Rgb(0x0080F1)};
}

void WinScreenThemeView::Describe(engine::Fields& fields) {
  fields("upper", _bgTop);
  fields("lower", _bgBottom);
  fields("topOverlay", _topGradient);
  fields("bottomOverlay", _bottomGradient);
  fields("nextButton", _nextButton);
  fields("nextText", _nextText);
  fields("shadow", _shadow);
  fields("water", _water);
  fields("titleShade", _titleShades);
  fields("landscape", _landscape);
}

void WinScreenThemeView::SetupScreenMode(GameType gameType, const WinScreenThemeSettings& settings) {
  const auto eventColours = FindEventColours(gameType);
  const bool isScoreWithoutBoard = settings.IsBestScore && !settings.BestScoreHasPreview;
  for (const auto& shade : _titleShades) shade->node().SetActive(isScoreWithoutBoard);
  if (eventColours) {
    const auto background = GetEventBackground(gameType, *eventColours);
    for (const auto& shade : _titleShades) shade->SetColour(background.Top);
    SetBackgroundColours(background);
    SetLandscapeColour(Brighten(background.Middle));
    SetNextButton(eventColours->ButtonFill, eventColours->ButtonText);
    SetShadowColour(eventColours->Shadow);
    return;
  }
  const auto& themes = core::ProjectContext::Get<ui::GameThemeManager>();
  const ui::Palette& palette = themes.CurrentThemePalette();
  const bool isDark = themes.CurrentTheme() == ui::ThemeState::Black;
  SetBackgroundColours(isScoreWithoutBoard ? WinScreenHelper::GetBestScoreNoPreviewColors(isDark)
                                           : WinScreenHelper::GetDefaultColors(isDark));
  SetLandscapeColour(std::nullopt);
  SetNextButton(palette.GetColor(PaletteColors::WinScreen_WinButton_BackColor), std::nullopt);
  SetShadowColour(palette.GetColor(PaletteColors::WinScreen_FrameShadow));
}

void WinScreenThemeView::SetBackgroundColours(const WinScreenHelper::Colours& colours) {
  const Colour top = RoundToByteValues(colours.Top);
  const Colour middle = RoundToByteValues(colours.Middle);
  const Colour bottom = RoundToByteValues(colours.Bottom);
  const Colour behindButtons = RoundToByteValues(colours.BehindButtons);
  // White text on the lighter colour would be hard to read.
  constexpr float TitleStart = 0.8f;
  for (const auto& gradient : _bgTop) gradient->SetPoints({{0, middle}, {TitleStart, top}, {1, top}});
  for (const auto& gradient : _bgBottom) gradient->SetPoints({{0, bottom}, {1, middle}});
  _water->SetColours(middle, bottom);
  SetGradientColours(*_topGradient, top, top, top.WithAlpha(0));
  SetGradientColours(*_bottomGradient, behindButtons.WithAlpha(0), behindButtons, behindButtons);
}

void WinScreenThemeView::SetNextButton(Colour colour, std::optional<Colour> textColour) {
  constexpr float PressedBrightness = 0.93f;
  _nextButton->SetButtonColours(colour,
                                colour * Colour{PressedBrightness, PressedBrightness, PressedBrightness, 1});
  if (textColour) _nextText->SetColour(*textColour);
}

void WinScreenThemeView::SetShadowColour(Colour colour) {
  if (!_shadow) return;
  for (auto* image : _shadow->GetAllInChildren<engine::Image>()) image->SetColour(colour);
}

void WinScreenThemeView::SetLandscapeColour(std::optional<Colour> colour) {
  constexpr float GreyAmount = 0.75f;  // keeps a little of the pictures' own colours
  std::shared_ptr<engine::Material> material;
  if (colour) {
    material = std::make_shared<engine::Material>(engine::Material::Shader::Grey);
    material->Set("amount", GreyAmount);
  }
  for (const auto& part : _landscape) {
    for (auto* image : part->GetAllInChildren<engine::Image>()) {
      image->SetMaterial(material);
      image->SetColour(colour.value_or(Colour::White()));
    }
  }
}

}  // namespace menu
