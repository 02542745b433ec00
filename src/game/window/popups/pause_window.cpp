#include "game/window/popups/pause_window.h"

#include <algorithm>

#include "base/terms/window_ids.h"
#include "base/time_utils.h"
#include "core/services/project_context.h"
#include "engine/draw/picture.h"
#include "engine/scene/layout.h"
#include "game/flow/start/popups_data.h"
#include "ui/sound/playback_controller.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/transitions/previous_screen.h"
#include "ui/windows/windows_manager.h"

namespace game {

using core::ProjectContext;
using platform::AdState;

void PauseWindowContentModel::Describe(engine::Fields& fields) {
  fields("picture", Sprite);
  fields("black", SpriteAtNight);
  fields("speaker", SpeakerPosition);
  fields("header", HeaderText);
  fields("text", DescriptionText);
}

void TipPicture::Describe(engine::Fields& fields) {
  fields("image", _image);
  fields("tail", _tail);
}

void TipPicture::Show(const std::string& picture, float speakerPosition) {
  _image->SetPicture(picture);
  _speakerPosition = speakerPosition;
  PlaceTail();
}

void TipPicture::PlaceTail() {
  const engine::Picture* picture = _image->GetPicture();
  if (!picture) return;
  const base::Vec2 space = node().Size();
  const base::Vec2 pictureSize = picture->Pixels().Size();
  const float visibleWidth = std::min(space.x, space.y * pictureSize.x / pictureSize.y);
  _tail->SetPosition({(_speakerPosition - 0.5f) * visibleWidth, 0});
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
  _tip = tip;
  ShowPicture();
  _contentHeaderTitle->SetKey(tip.HeaderText);
  _contentDescriptionTitle->SetKey(tip.DescriptionText);
}

void PauseWindowView::ShowPicture() {
  const bool isNight = ProjectContext::Get<ui::GameThemeManager>().CurrentTheme() == ui::ThemeState::Black;
  const bool hasNightPicture = !_tip.SpriteAtNight.empty();
  _icon->Show(isNight && hasNightPicture ? _tip.SpriteAtNight : _tip.Sprite, _tip.SpeakerPosition);
}

std::string PauseWindowController::ScreenId() const {
  return std::string(base::WindowsId::PauseWindow);
}

void PauseWindowController::OnInit() {
  _pauseWindowConfig = engine::LoadRecord<PauseWindowConfig>(engine(), "config/pause_tips");
}

void PauseWindowController::Open(PauseWindowControllerSettings settings) {
  _settings = std::move(settings);
  _isResuming = false;
  View().Open(_settings, TakeNextTip());
}

// After the last tip, the stored index is too high, so the first tip comes next.
PauseWindowContentModel PauseWindowController::TakeNextTip() {
  auto& popupsData = ProjectContext::Get<PopupsSerializationController>();
  const auto& tips = _pauseWindowConfig.ContentModels;
  const auto nextTipIndex = static_cast<std::size_t>(popupsData.PauseIconId());
  const bool isTooHigh = !tips.empty() && nextTipIndex >= tips.size();
  const std::size_t tipIndex = isTooHigh ? 0 : nextTipIndex;
  popupsData.SetPauseIconId(static_cast<int>(tipIndex) + 1);
  return tips.empty() ? PauseWindowContentModel() : tips[tipIndex];
}

void PauseWindowController::OnSubscribe() {
  View().OnClick(View().ResumeButton(), [this] { ResumeLevel("resume"); });
}

bool PauseWindowController::OnBackKey() {
  ui::PlaySound(base::SoundType::Button);
  ResumeLevel("back");
  return true;
}

void PauseWindowController::ResumeLevel(const std::string& closedBy) {
  if (_isResuming) return;
  _isResuming = true;
  auto& ads = ProjectContext::Get<platform::AdsSudokuManager>();
  const auto closeWindow = [this, closedBy](bool wasAdShown) { Close(wasAdShown, closedBy); };
  const auto closeWhenAdCompletes = [closeWindow](AdState state) {
    if (state == AdState::completed) closeWindow(true);
  };
  _adCompletedSubscription = ads.InterstitialStateChanged.Subscribe(closeWhenAdCompletes);
  _interstitial.Show(ads, platform::AdsPlacements::PauseLevel, closeWindow);
}

void PauseWindowController::StopWaitingForAd() {
  _interstitial.Cancel();
  _adCompletedSubscription.Dispose();
}

void PauseWindowController::Close(bool wasAdShown, const std::string& closedBy) {
  StopWaitingForAd();
  ui::FadeOutCurrentScreen(View().engine());
  _settings.OnWindowClosed(wasAdShown, closedBy);
  Manager().Back();
}

}  // namespace game
