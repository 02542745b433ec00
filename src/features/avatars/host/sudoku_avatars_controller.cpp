#include "features/avatars/host/sudoku_avatars_controller.h"

#include "base/terms/window_ids.h"
#include "features/avatars/screens/avatars_window_blackout.h"
#include "menu/win/win_screen_theme_view.h"

namespace avatars {

namespace {
constexpr float RewardTransitionDuration = 0.6f;
}

SudokuAvatarsController::SudokuAvatarsController(Services services, AvatarsCostType costType)
    : _services(services), _costType(costType) {
  _scope.Listen(services.signals.LevelResolved, [this](const base::LevelSignalData& level) {
    // Report both the win and its points, because an avatar is unlocked by one or the other. `_costType`
    // isn't enough to decide which one: avatars may keep their old type for a while after the configuration
    // has changed.
    RuleAmounts progress;
    progress[static_cast<std::uint32_t>(AvatarsCostType::Levels)] = 1;
    progress[static_cast<std::uint32_t>(AvatarsCostType::Score)] =
        static_cast<std::uint32_t>(std::max(level.Score, 0));
    _services.avatars.AddBasicAvatarProgress(std::move(progress));
  });
  ResetRewardPopups();
}

void SudokuAvatarsController::AddProgress(std::uint32_t value) {
  _services.avatars.AddBasicAvatarProgress({{static_cast<std::uint32_t>(_costType), value}});
}

bool SudokuAvatarsController::TryShowRewardPopup() {
  const bool isDarkTheme = _services.themes.CurrentTheme() == ui::ThemeState::Black;
  const auto colours = menu::WinScreenHelper::GetDefaultColors(isDarkTheme);
  const AvatarsRewardScreenGradientColors gradient{
      .TopColor = colours.Top, .CenterColor = colours.Middle, .BottomColor = colours.Bottom};
  const auto transition = std::make_shared<AvatarsWindowTransitionWithBlackout>(
      ui::VardTransitionType::Forward, gradient.CenterColor, RewardTransitionDuration);
  constexpr bool isFromMainScreen = false;
  return _services.avatars.TryOpenRewardScreen(std::string(base::WindowsId::WinWindow), gradient,
                                               isFromMainScreen, transition);
}

}  // namespace avatars
