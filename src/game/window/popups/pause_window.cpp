#include "game/window/popups/pause_window.h"

#include "base/terms/window_ids.h"
#include "base/time_utils.h"
#include "core/services/project_context.h"
#include "engine/scene/layout.h"
#include "game/flow/start/tutorial_provider.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace game {

using core::ProjectContext;
using platform::AdState;

void PauseWindowContentModel::Describe(engine::Fields& fields) {
  fields("picture", Sprite);
  fields("header", HeaderText);
  fields("text", DescriptionText);
}

void PauseWindowView::Describe(engine::Fields& fields) {
  BaseWindowView::Describe(fields);
  fields("difficulty", _difficultyTitle);
  fields("mistakes", _mistakesTitle);
  fields("mistakesFact", _mistakesLimitRoot);
  fields("timer", _sudokuTimerView);
  fields("picture", _icon);
  fields("header", _contentHeaderTitle);
  fields("text", _contentDescriptionTitle);
  fields("resume", _resumeButton);
}

void PauseWindowView::Open(const PauseWindowControllerSettings& level, const PauseWindowContentModel& tip) {
  _difficultyTitle->SetKey(level.Difficulty);
  _mistakesTitle->SetText(level.Mistakes);
  _mistakesLimitRoot->SetActive(!level.HideMistakesLimit);
  _sudokuTimerView->SetTime(base::RoundToSeconds(level.Time));
  _icon->SetPicture(tip.Sprite);
  _contentHeaderTitle->SetKey(tip.HeaderText);
  _contentDescriptionTitle->SetKey(tip.DescriptionText);
}

std::string PauseWindowController::ScreenId() const {
  return std::string(base::WindowsId::PauseWindow);
}

void PauseWindowController::OnInit() {
  _pauseWindowConfig = engine::LoadRecord<PauseWindowConfig>(engine(), "config/pause_tips");
}

void PauseWindowController::Open(PauseWindowControllerSettings settings) {
  _settings = std::move(settings);
  _isLeaving = false;
  View().Open(_settings, TakeTip());
}

// Returns the tip to show now. The stored index can be too high, because earlier versions had more tips. In
// this case, starts again with the first tip.
PauseWindowContentModel PauseWindowController::TakeTip() {
  auto& stored = ProjectContext::Get<PopupsSerializationController>();
  const auto& tips = _pauseWindowConfig.ContentModels;
  const auto next = static_cast<std::size_t>(stored.PauseIconId());
  const std::size_t tip = next < tips.size() || tips.empty() ? next : 0;
  stored.SetPauseIconId(static_cast<int>(tip) + 1);
  return tips.empty() ? PauseWindowContentModel() : tips[tip];
}

void PauseWindowController::OnSubscribe() {
  View().OnClick(View().ResumeButton(), [this] { Leave("resume"); });
}

bool PauseWindowController::OnBackKey() {
  ui::PlaySound(base::SoundType::Button);
  Leave("back");
  return true;
}

void PauseWindowController::Leave(const std::string& type) {
  if (std::exchange(_isLeaving, true)) return;
  auto& ads = ProjectContext::Get<platform::AdsSudokuManager>();
  if (!ads.ShowInterstitial(platform::AdsPlacements::PauseLevel)) return Close(false, type);
  _interstitial.Start(engine(), ads, [this, type] { Close(true, type); });
  _completed = ads.InterstitialStateChanged.Subscribe([this, type](AdState state) {
    if (state == AdState::completed) Close(true, type);
  });
}

void PauseWindowController::StopWaiting() {
  _interstitial.Stop();
  _completed.Dispose();
}

void PauseWindowController::Close(bool interstitialShown, const std::string& type) {
  StopWaiting();
  _settings.OnWindowClosed(interstitialShown, type);
  Manager().Back();
}

}  // namespace game
