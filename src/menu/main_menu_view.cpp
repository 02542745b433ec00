#include "menu/main_menu_view.h"

#include "base/type_name.h"
#include "core/services/project_context.h"
#include "core/settings/project_settings.h"
#include "engine/canvas/opacity_group.h"
#include "engine/draw/image.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "menu/banners/banner_controller.h"
#include "menu/main_menu_slots.h"
#include "menu/me_controller.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/localization_extension.h"
#include "ui/transitions/dimming.h"

namespace menu {

namespace {
bool TryShowWidget(engine::Node& slot) {
  IMenuWidget* widget = slot.GetInChildren<IMenuWidget>();
  slot.SetActive(widget != nullptr);
  bool isShown = false;
  if (widget)
    engine::RunSafely(base::UnqualifiedName(typeid(*widget)) + ".TryActivate",
                      [&] { isShown = widget->TryActivate(); });
  slot.SetActive(isShown);
  return isShown;
}
}  // namespace

void MainMenuWindowView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("start", _startButton);
  fields("continue", _continueButton);
  fields("time", _continueTime);
  fields("difficulty", _continueDifficulty);
  fields("options", _optionsButton);
  fields("awards", _awardsButton);
  fields("awardsBadge", _awardsBadge);
  fields("awardsCount", _awardsCount);
  fields("fade", _fadeImage);
  fields("logo", _logo);
  fields("logoSizes", _logoSizes);
  fields("tabBar", _tabBar);
  fields("banners", _bannersSlot);
  fields("rank", _rank);
  fields("sudokuOfTheDay", _sudokuOfTheDay);
  fields("bestScores", _bestScores);
}

void MainMenuWindowView::Init() {
  BaseWindowView::Init();
  const auto& slots = core::ProjectContext::Get<MainMenuSlots>();
  if (slots.Rank.IsSet()) slots.Rank.Make<IMenuWidget>(*_rank);
  if (slots.SudokuOfTheDay.IsSet()) slots.SudokuOfTheDay.Make<IMenuWidget>(*_sudokuOfTheDay);
  if (slots.BestScores.IsSet()) slots.BestScores.Make<IMenuWidget>(*_bestScores);
  const bool hasBanners = core::ProjectContext::GetInstance<MenuBanners>() != nullptr;
  if (hasBanners)
    _banners = engine::Template("layouts/menu/banner_strip").Make<BannerController>(*_bannersSlot);
  _bannersSlot->SetActive(hasBanners);
  SetMeTabState(core::ProjectContext::Get<ISudokuMeController>().IsEnabled());
}

void MainMenuWindowView::SetMeTabState(bool isMeEnabled) {
  _optionsButton->node().SetActive(!isMeEnabled);
  _awardsButton->node().SetActive(!isMeEnabled);
  _tabBar->Init(isMeEnabled);
}

void MainMenuWindowView::Subscribe(Actions actions) {
  OnClick(_startButton->Button(), std::move(actions.Start));
  OnClick(_continueButton, std::move(actions.Continue));
  OnClick(_awardsButton, std::move(actions.Awards));
  OnClick(_optionsButton, std::move(actions.Options));
  TabBar().Subscribe(std::move(actions.TabBar), [] { ui::PlaySound(base::SoundType::Button); });
  if (_banners) _banners->Subscribe();
}

void MainMenuWindowView::OnUnsubscribe() {
  TabBar().Unsubscribe();
  if (_banners) _banners->Unsubscribe();
}

// --- content that changes

void MainMenuWindowView::SetActiveContinueButton(bool isVisible) {
  _continueButton->node().SetActive(isVisible);
  _startButton->SetProminent(!isVisible);
  _logoSizes->Resize(_bannersSlot->IsSelfActive(), isVisible);
}

void MainMenuWindowView::SetContinueButtonText(std::string_view time, base::LevelDifficulty difficulty) {
  _continueTime->SetText(time);
  _continueDifficulty->SetKey(ui::ToLocalizationKeyWinScreen(difficulty));
}

void MainMenuWindowView::SetUnwatchedAwardsCount(int count) {
  _awardsBadge->SetActive(count > 0);
  _awardsCount->SetText(count > 0 ? std::to_string(count) : "");
}

void MainMenuWindowView::FadeWidgetsAboveStart(float opacity) {
  constexpr float Duration = 0.2f;
  const auto fade = [](const engine::Node& widget, float targetOpacity) {
    engine::FadeTo(*widget.Get<engine::OpacityGroup>(), targetOpacity, Duration);
  };
  if (_banners) fade(_banners->node(), opacity);
  fade(_continueButton->node(), opacity);
  // Without a saved game, the puzzle of the day is beside the start button, not above it.
  const bool hasSavedGame = _continueButton->node().IsSelfActive();
  fade(*_sudokuOfTheDay, hasSavedGame ? opacity : 1);
}

void MainMenuWindowView::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  BaseWindowView::OnOrientationChanged(orientation);
  if (_banners) _banners->OnOrientationChanged();
}

// --- showing and hiding

void MainMenuWindowView::PlayShow(ui::Action showLogic, ui::Action onComplete) {
  ui::SetOpacity(*_fadeImage, 1);
  _fadeImage->node().SetActive(true);
  ui::Run(showLogic);
  ui::FadeOpacity(*_fadeImage, 0, ShowHideFadeDuration)
      .SetEase(engine::Ease::Linear)
      .OnComplete([this, onComplete = std::move(onComplete)] {
        _fadeImage->node().SetActive(false);
        ui::Run(onComplete);
      });
}

void MainMenuWindowView::PlayHide(ui::Action hideLogic, ui::Action onComplete) {
  _hideTween = ui::FadeCover(*_fadeImage, 0, 1, ShowHideFadeDuration, engine::Ease::Linear,
                             [hideLogic = std::move(hideLogic), onComplete = std::move(onComplete)] {
                               ui::Run(hideLogic);
                               ui::Run(onComplete);
                             });
}

void MainMenuWindowView::ShowLogic(ui::Action onComplete) {
  _logo->SetKey(std::string(core::SudokuProjectSettings().AppNameKey));
  _logo->ShowLogic();
  TryShowWidget(*_rank);
  if (TryShowWidget(*_sudokuOfTheDay))
    _bestScores->SetActive(false);
  else
    TryShowWidget(*_bestScores);
  BaseWindowView::ShowLogic(std::move(onComplete));
}

void MainMenuWindowView::HideLogic(ui::Action onComplete) {
  _logo->HideLogic();
  TabBar().Hide();
  _hideTween.Kill();
  BaseWindowView::HideLogic(std::move(onComplete));
}

}  // namespace menu
