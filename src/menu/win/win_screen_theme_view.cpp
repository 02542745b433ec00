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

Colour Rounded(Colour colour) {
  const auto round = [](float part) {
    return static_cast<float>(base::RoundToInt(std::clamp(part, 0.0f, 1.0f) * 255)) / 255;
  };
  return {round(colour.r), round(colour.g), round(colour.b), round(colour.a)};
}

void SetOverlay(engine::Image& image, Colour top, Colour middle, Colour bottom) {
  auto material = std::make_shared<engine::Material>(engine::Material::Shader::Gradient);
  material->SetColour("_ColorTop", top);
  material->SetColour("_ColorMiddle", middle);
  material->SetColour("_ColorBottom", bottom);
  image.SetMaterial(std::move(material));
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
  fields("topGround", _topGround);
  fields("bottomOverlay", _bottomGradient);
  fields("bottomGround", _bottomGround);
  fields("floor", _floor);
  fields("nextButton", _nextButton);
  fields("nextText", _nextText);
  fields("shadow", _shadow);
}

void WinScreenThemeView::SetupScreenMode(GameType gameType, const WinScreenThemeSettings& settings) {
  const auto& themes = core::ProjectContext::Get<ui::IThemeManager>();
  const ui::IPalette& palette = themes.CurrentThemePalette();
  const bool isDark = themes.CurrentTheme() == ui::ThemeState::Black;
  Colour shadow = palette.GetColor(PaletteColors::WinScreen_FrameShadow);
  Colour button = palette.GetColor(PaletteColors::WinScreen_WinButton_BackColor);
  std::optional<Colour> buttonText;
  auto ground = settings.IsBestScore && !settings.BestScoreHasPreview
                    ? WinScreenHelper::GetBestScoreNoPreviewColors(isDark)
                    : WinScreenHelper::GetDefaultColors(isDark);

  switch (gameType) {
    case GameType::Default:
    case GameType::DailyChallenge:
    case GameType::MathPuzzle:
    case GameType::SudokuOfTheDay:
      break;
    case GameType::LiveOps:
    case GameType::EventsLimited: {
      const IWinEventColours* events = gameType == GameType::LiveOps
                                           ? core::ProjectContext::GetInstance<ILiveOpsWinColours>()
                                           : core::ProjectContext::GetInstance<IWinEventColours>();
      const auto event = events ? events->Find(gameType) : std::nullopt;
      if (!event) break;
      shadow = event->Shadow;
      button = event->ButtonFill;
      buttonText = event->ButtonText;
      ground = gameType == GameType::LiveOps
                   ? WinScreenHelper::Colours{event->GradientBottom, event->GradientTop,
                                              event->GradientBottom, event->GradientBottom}
                   : WinScreenHelper::Colours{event->GradientBottom, event->GradientCenter,
                                              event->GradientBottom, event->GradientTop};
      break;
    }
    default:
      throw std::out_of_range("winScreenMode");
  }
  Apply(ground);
  SetNextButton(button, buttonText);
  if (!_shadow) return;
  for (auto* image : _shadow->GetAllInChildren<engine::Image>()) image->SetColour(shadow);
}

void WinScreenThemeView::Apply(WinScreenHelper::Colours colours) {
  std::ranges::transform(colours, colours.begin(), Rounded);
  const auto& [first, second, third, fourth] = colours;
  _bgTop->SetColours(first, second);
  _bgBottom->SetColours(second, third);
  SetOverlay(*_topGradient, first, first, first.WithAlpha(0));
  SetOverlay(*_bottomGradient, fourth.WithAlpha(0), fourth, fourth);
  _topGround->SetColour(first);
  _floor->SetColour(third);
  _bottomGround->SetColour(fourth);
}

void WinScreenThemeView::SetNextButton(Colour colour, std::optional<Colour> text) {
  constexpr float PressedShade = 0.93f;
  _nextButton->SetButtonColours(colour, colour * Colour{PressedShade, PressedShade, PressedShade, 1});
  if (text) _nextText->SetColour(*text);
}

}  // namespace menu
