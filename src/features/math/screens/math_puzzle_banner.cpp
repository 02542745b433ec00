#include "features/math/screens/math_puzzle_banner.h"

#include "core/services/project_context.h"
#include "features/math/math_puzzle_controller.h"
#include "features/math/rules/math_puzzle_analytics.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "ui/controls/vard_button.h"

namespace math {

using core::ProjectContext;

void MathPuzzleBanner::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("level", _level);
  fields("action", _action);
}

void MathPuzzleBanner::Show() {
  constexpr std::string_view KeyIsFirstShow = "mp_first_banner_show";
  auto& store = ProjectContext::Get<core::IDataProvider>();
  const bool isFirstShow = store.GetValue(KeyIsFirstShow, true);
  if (isFirstShow) {
    MathPuzzleAnalytics::SendMathShowBannerFirst();
    store.SetValue(KeyIsFirstShow, false);
  }
  const auto level = ProjectContext::Get<MathPuzzleController>().GetLevel();
  _level->SetKey("math_puzzle_banner_level", level.Number + 1);
  _action->SetKey(level.HasChanges ? "math_puzzle_banner_continue_button" : "math_puzzle_banner_play_button");
  BannerAdapterBase::Show();
}

void MathPuzzleBanner::OnSubscribe() {
  _clicks.Add(_button, [this] { StartGame(); });
}

void MathPuzzleBanner::StartGame() {
  using platform::AdsPlacements;
  auto& controller = ProjectContext::Get<MathPuzzleController>();
  ProjectContext::Get<game::CrossSceneData>().From = "math_banner";
  controller.OpenWindow(controller.GetLevel().HasChanges ? AdsPlacements::MathPuzzleGameContinueInterstitial
                                                         : AdsPlacements::MathPuzzleGameStartInterstitial,
                        {});
}

}  // namespace math
