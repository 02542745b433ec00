#include "features/daily/screens/cup_window.h"

#include "engine/canvas/layout_system.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "features/daily/daily_challenge_context.h"
#include "features/daily/screens/date_texts.h"
#include "features/daily/screens/theme_colour.h"
#include "ui/windows/windows_manager.h"

namespace daily {

void DailyChallengeCupWindow::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields("cup", _cup);
  fields("sky", _sky);
  fields("background", _background);
  fields("element", _elements);
  fields("description", _description);
  fields("collect", _collectButton);
  fields("confetti", _confetti);
  fields("flares", _flares);
  fields("toast", _toast);
}

void DailyChallengeCupWindow::OnInit() {
  Listen(_cup->ToastRequest, [this](DailyChallengeToastType type) { _toast->Request(type); });
}

void DailyChallengeCupWindow::ShowLogic(ui::Action onComplete) {
  _description->SetKey("dc_complete_reward", MonthInSentenceText(_settings.Month));
  _toast->AllowToasts(*this, ToastScreen::cup);
  AbstractWindowViewController::ShowLogic(std::move(onComplete));
}

void DailyChallengeCupWindow::PlayShow(ui::Action showLogic, ui::Action onComplete) {
  _canBeClosed = false;
  ui::Run(showLogic);
  engine::LayoutNow(node());
  _sky->CentreOn(*_cup->node().Parent());
  _cup->LoadCupSprite(_settings.Month);
  PlayWinAnimation(std::move(onComplete));
  DailyChallengeContext::Get().Sounds.PlaySound(DailyChallengeSoundType::CupScreenAnimation);
  ui::Run(_settings.OnHideCup);
}

void DailyChallengeCupWindow::PlayWinAnimation(ui::Action onComplete) {
  constexpr auto Ease = engine::Ease::InOutCubic;
  constexpr float InputDelaySeconds = 0.4f, ConfettiSeconds = 3.5f, ConfettiFadeSeconds = 1;
  const float movingSeconds = _settings.CupShowCupMovingDuration;
  const float elementsDelay = _settings.CupShowScreenElementsMovingDelay;
  const float elementsFadeSeconds = _settings.CupShowScreenElementsMovingDuration;

  engine::Node& cup = _cup->node();
  const auto startRect = DailyChallengeUiUtils::SetRectByCorners(_settings.CupRectCorners, node().Size());
  const base::Rect endRect = cup.Parent()->BoundsIn(node());
  cup.SetPosition(startRect.Centre - endRect.Center());
  cup.SetScale(startRect.Size.y / cup.Size().y);

  _showAnimation.Kill();
  _showAnimation = engine::MakeSequence(*this);
  _showAnimation.Insert(0, engine::MoveTo(cup, {}, movingSeconds).SetEase(Ease))
      .Insert(0, engine::ScaleTo(cup, endRect.height / cup.Size().y, movingSeconds).SetEase(Ease))
      .Insert(0, engine::FadeTo(*_background, 1, _settings.CupShowBackFadeDuration).From(0.0f).SetEase(Ease))
      .Insert(0, engine::ColourTo(_cup->GetImage(), GetThemeColour("cup_unlocked"), movingSeconds)
                     .From(GetThemeColour("cup_locked"))
                     .SetEase(Ease))
      .InsertCallback(elementsDelay, [this] { _confetti->PlayAndFade(ConfettiSeconds, ConfettiFadeSeconds); })
      .InsertCallback(InputDelaySeconds, [onComplete = std::move(onComplete)] { ui::Run(onComplete); })
      .InsertCallback(elementsDelay + elementsFadeSeconds, [this] { _canBeClosed = true; });
  for (const auto& element : _elements)
    _showAnimation.Insert(elementsDelay,
                          engine::FadeTo(*element, 1, elementsFadeSeconds).From(0.0f).SetEase(Ease));
  _flares->Play();
}

void DailyChallengeCupWindow::OnSubscribe() {
  constexpr int FramesUntilToast = 1;
  _inputSubscriptions.Listen(_collectButton->Clicked, [this] {
    DailyChallengeContext::Get().Sounds.Click();
    OnBackKey();
  });
  _toast->ShowPendingToast(FramesUntilToast);
}

bool DailyChallengeCupWindow::OnBackKey() {
  if (_canBeClosed) Manager().Back();
  return true;
}

void DailyChallengeCupWindow::HideLogic(ui::Action onComplete) {
  _showAnimation.Kill();
  _confetti->Clear();
  _toast->Hide();
  _cup->ClearCupSprite();
  ui::Run(std::exchange(_settings.OnCloseWindow, nullptr));
  AbstractWindowViewController::HideLogic(std::move(onComplete));
}

void DailyChallengeCupWindow::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  AbstractWindowViewController::OnOrientationChanged(orientation);
  _confetti->Clear();
  _toast->OnOrientationChanged();
}

}  // namespace daily
