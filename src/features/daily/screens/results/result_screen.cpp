#include "features/daily/screens/results/result_screen.h"

#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "engine/canvas/layout_system.h"
#include "engine/content/assets.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "engine/scene/layout_file.h"
#include "features/daily/daily_challenge_controller.h"
#include "ui/themes/theme_manager.h"
#include "ui/windows/windows_manager.h"

namespace daily {

namespace {
// Analytics identify a widget by the name of its layout's outermost node.
std::string GetAnalyticsName(engine::Engine& engine, const game::WinScreenWidgetWrapper& widget) {
  return engine.GetAssets().LoadLayoutFile(widget.WidgetController().Layout())->NodeName();
}
}  // namespace

void DailyChallengeGameResultScreen::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("collect", _parts.collectButton);
  fields("star", _parts.star);
  fields("widgets", _parts.widgets);
  fields("title", _parts.title);
  fields("description", _parts.description);
  fields("confetti", _parts.confetti);
  fields("flares", _parts.flares);
  fields("foreground", _parts.foreground);
}

void DailyChallengeGameResultScreen::OpenResult(DailyChallengeGameResultScreenSettings settings) {
  _settings = std::move(settings);
  _isStarCollected = false;
  _needsEntrance = true;
  _parts.widgets->ClearWidgets();
  _parts.star->SetProgress(_settings.Progress);
}

ShownResult DailyChallengeGameResultScreen::GetResultForAnalytics() const {
  ShownResult result{.LevelId = DailyChallengeContext::Get().AppStateSender.LevelId(),
                     .Date = core::ProjectContext::Get<DailyChallengeController>().LastRequestedLevelDate};
  for (const auto& widget : _settings.Widgets) result.Widgets.push_back(GetAnalyticsName(engine(), *widget));
  return result;
}

// --- opening

void DailyChallengeGameResultScreen::PlayShow(ui::Action showLogic, ui::Action onComplete) {
  ui::Run(showLogic);
  ui::Run(onComplete);
}

void DailyChallengeGameResultScreen::ShowLogic(ui::Action onComplete) {
  AbstractWindowViewController::ShowLogic({});
  for (auto* part : node().GetAllInChildren<ResultFadesOut>()) part->Group().SetAlpha(1);
  const bool isFirstShow = std::exchange(_needsEntrance, false);
  if (isFirstShow)
    PlayEntrance();
  else
    for (const auto& wrapper : _parts.widgets->Wrappers())
      wrapper->Try("Show", [&](auto&) { wrapper->Show(isFirstShow); });
  ui::Run(onComplete);
}

void DailyChallengeGameResultScreen::PlayEntrance() {
  FadeInScene();
  if (_settings.NeedParticles) PlayParticles();
  _parts.widgets->UpdateWidgets(_settings.Widgets,
                                [this](auto& widget) { return TryConfigureWidget(widget); });
  _orientationLock = core::ProjectContext::Get<DailyChallengeController>().DisableAutorotation();
  _widgetAnimation = _parts.widgets->RevealWidgets();
  _widgetAnimation.OnComplete([this] { _orientationLock = {}; });
  ResetScrollPosition();
  constexpr int FramesUntilFinalSizes = 2;  // the layout of texts and widgets takes two frames
  core::DelayFrames([this] { ResetScrollPosition(); }, FramesUntilFinalSizes, this);
}

void DailyChallengeGameResultScreen::FadeInScene() {
  constexpr float WinScreenShowFadeDuration = 0.6f, RaysFadeDuration = 0.8f;
  const ui::ThemeManager& themes = DailyChallengeContext::Get().Game.Themes;
  engine::Graphic& light = _parts.star->Light();
  const base::Colour normalColour = light.GetColour();
  _entranceAnimation = engine::MakeSequence(*this);
  _entranceAnimation
      .Insert(0, engine::FadeTo(*_parts.foreground, 0, WinScreenShowFadeDuration)
                     .From(_settings.NeedFadeOnStart ? 1.0f : 0.0f))
      .Insert(0, engine::ColourTo(light, normalColour, RaysFadeDuration)
                     .From(themes.GetColor("win_screen_rays_color").value_or(normalColour)));
}

void DailyChallengeGameResultScreen::PlayParticles() {
  constexpr float ConfettiSeconds = 3.5f, ConfettiFadeSeconds = 1;
  _parts.confetti->PlayAndFade(ConfettiSeconds, ConfettiFadeSeconds);
  _parts.flares->Play();
  After(ConfettiSeconds + ConfettiFadeSeconds, [this] { _parts.flares->Stop(); });
  DailyChallengeContext::Get().Sounds.PlaySound(DailyChallengeSoundType::CupScreenAnimation);
}

void DailyChallengeGameResultScreen::ResetScrollPosition() {
  engine::LayoutNow(node());
  _parts.widgets->ScrollToTop();
  _parts.star->SetRestPosition();
}

void DailyChallengeGameResultScreen::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  AbstractWindowViewController::OnOrientationChanged(orientation);
  CloseAllParticles();
  core::DelayFrames([this] { ResetScrollPosition(); }, 1, this);
}

void DailyChallengeGameResultScreen::CloseAllParticles() {
  _parts.confetti->Clear();
  _parts.flares->Stop();
}

// --- input

void DailyChallengeGameResultScreen::OnSubscribe() {
  _inputSubscriptions.Listen(_parts.collectButton->Clicked, [this] { NextLevel(); });
  _parts.widgets->ForEach("Subscribe", [](auto& widget) { widget.Subscribe(); });
}

void DailyChallengeGameResultScreen::OnUnsubscribe() {
  _inputSubscriptions.Clear();
  _parts.widgets->ForEach("Unsubscribe", [](auto& widget) { widget.Unsubscribe(); });
}

bool DailyChallengeGameResultScreen::OnBackKey() {
  NextLevel();
  return true;
}

void DailyChallengeGameResultScreen::NextLevel() {
  _isStarCollected = true;
  DailyChallengeContext::Get().Sounds.Click();
  CloseScreen();
}

// --- closing

void DailyChallengeGameResultScreen::CloseScreen() {
  Unsubscribe();
  constexpr bool isCoveredByPopup = false, isAnimated = true;
  Hide(isCoveredByPopup, isAnimated, {});
}

// If the player continues to the calendar, fades out everything except the star and the sky, because the
// calendar also shows them when it opens.
void DailyChallengeGameResultScreen::PlayHide(ui::Action hideLogic, ui::Action onComplete) {
  constexpr float WinScreenHideDuration = 0.4f, WinScreenHidePauseDuration = 0.8f;
  const auto finish = [=, this] {
    ui::Run(hideLogic);
    OnHidden();
    ui::Run(onComplete);
  };
  const bool isAnimated = _isStarCollected && _settings.NeedHideAnimation;
  if (!isAnimated) return finish();

  _parts.star->ReturnToRestPosition();
  engine::Sequence fadeOut = engine::MakeSequence(*this);
  for (auto* part : node().GetAllInChildren<ResultFadesOut>())
    fadeOut.Insert(0, engine::FadeTo(part->Group(), 0, WinScreenHideDuration));
  fadeOut.InsertCallback(WinScreenHidePauseDuration, finish);
}

void DailyChallengeGameResultScreen::HideLogic(ui::Action onComplete) {
  _entranceAnimation.Complete();
  _widgetAnimation.Complete();
  _orientationLock = {};
  CloseAllParticles();
  AbstractWindowViewController::HideLogic({});
  _parts.widgets->ForEach("Hide", [](auto& widget) { widget.Hide(); });
  ui::Run(onComplete);
}

void DailyChallengeGameResultScreen::OnHidden() {
  if (_isStarCollected && _settings.OnOpenDailyChallengeCalendar)
    _settings.OnOpenDailyChallengeCalendar(FlyingNode().WorldCorners());
}

void DailyChallengeGameResultScreen::OnUnload() {
  _parts.widgets->ClearWidgets();
}

}  // namespace daily
