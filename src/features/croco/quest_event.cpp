// The CrocoQuestEvent functions for levels and popups. The functions that read its packs are in
// quest_event_packs.cpp.
#include "features/croco/quest_event.h"

#include "base/text.h"
#include "ui/texts/plain_text.h"

namespace croco {

using events::EventFlags;
using events::FinishPopupLocation;
using events::OpenPlacement;

namespace {
constexpr int OnboardingTotalSteps = 4;
}

CrocoQuestEvent::CrocoQuestEvent(events::ContestModule& module, const events::MasterConfigEvent& config,
                                 events::ContestData::RecordPointer record, bool useOpenFade)
    : ContestEvent(module, config, std::move(record)),
      _onboarding(Meta(), OnboardingTotalSteps, _progress.EventData().Onboarding,
                  [this](std::uint32_t steps) {
                    _progress.EventData().Onboarding = steps;
                    _progress.Save();
                  }),
      _ui(*this, useOpenFade) {}

void CrocoQuestEvent::Initialize() {
  _progress.UpdateTimerState();
  ContestEvent::Initialize();
}

void CrocoQuestEvent::OnFirstLaunch() {
  events::analytics::EventStart(Meta(), {{"levels_type", _progress.UseSequence() ? "sequence" : "any"}});
}

void CrocoQuestEvent::StartCheckComplete() {
  _subscriptions.Listen(_progress.Complete, [this] { OnFinishReached(events::FinishReason::Complete); });
  if (_progress.IsComplete()) OnFinishReached(events::FinishReason::Complete);
}

void CrocoQuestEvent::OnFinishStored() {
  using events::EventFinishReason;
  events::analytics::EventFinish(Meta(), IsWon() ? EventFinishReason::win : EventFinishReason::time, 0);
}

void CrocoQuestEvent::OnRetiring() {
  _progress.StopWaiting();
  _ui.ClosePausePopup();
  Framework().Game().AdapterLevels.DeleteSavedLevels(EventId());
}

// --- levels

void CrocoQuestEvent::RequestStartLevel(base::Ref<engine::Node> playButton) {
  if (IsFinished()) return Framework().Ui().OpenStartScreen();
  const CrocoQuestEventGameplayData& gameplay = _progress.EventData().GameplayData;
  const std::uint32_t levelsWon = _progress.EventData().ProgressActual.LevelsFinished;
  events::EventPlayRequest request{
      .UseAnyLevel = !gameplay.UseSequence, .LevelNum = levelsWon + 1, .PlayButton = playButton};
  if (gameplay.UseSequence) {
    if (levelsWon >= gameplay.Sequence.size()) return;
    request.LevelId = gameplay.Sequence[levelsWon].LevelId;
    request.Difficulty = gameplay.Sequence[levelsWon].Difficulty;
  }
  RequestLevelStart(std::move(request));
}

void CrocoQuestEvent::AnyLevelCompleted() {
  if (IsRetired() || _progress.UseSequence()) return;
  const bool isAllowedLateWin = IsFinished() && !IsWon() && !HasFlag(EventFlags::LastChangeUsed);
  if (isAllowedLateWin) SetFlag(EventFlags::LastChangeUsed);
  if (isAllowedLateWin || IsActive()) _progress.FinishLevel();
}

void CrocoQuestEvent::AnyLevelLose() {
  if (!IsRetired() && IsActive() && !_progress.UseSequence()) _progress.LoseLevel();
}

void CrocoQuestEvent::EventLevelStarted(const events::EventPlayRequest& level) {
  if (_progress.UseSequence()) events::analytics::LevelStart(level, Meta(), 0);
}

void CrocoQuestEvent::EventLevelCompleted(const events::EventPlayRequest& level, std::uint32_t seconds,
                                          const events::NamedAmounts& boosters) {
  if (!_progress.UseSequence()) return;
  events::analytics::LevelFinish(level, Meta(), 0, boosters, seconds);
  _progress.FinishLevel();
}

void CrocoQuestEvent::EventLevelLose(const events::EventPlayRequest& level, std::uint32_t seconds) {
  if (!_progress.UseSequence()) return;
  events::analytics::LevelLose(level, Meta(), 0, seconds);
  _progress.LoseLevel();
}

// --- links, popups and texts

bool CrocoQuestEvent::OpenByDeeplink() {
  return !_progress.IsInNextTryTimeout() && ContestEvent::OpenByDeeplink();
}

// If the quest has its own levels, the event screen shows the treasure chest opening before the final popup
// appears, so the win screen must not show that popup.
bool CrocoQuestEvent::CanShowFinishPopup(FinishPopupLocation location) const {
  if (!ContestEvent::CanShowFinishPopup(location)) return false;
  return location != FinishPopupLocation::WinScreen || (IsWon() && !_progress.UseSequence());
}

bool CrocoQuestEvent::OpenFinishPopup(FinishPopupLocation location, Action onOpen, Action onClosed) {
  constexpr std::array PlacementOfLocation{OpenPlacement::g_startscreen, OpenPlacement::g_event_winscreen,
                                           OpenPlacement::ge_screen};
  events::CommonPopupSettings popup{
      .OpenPlacement = PlacementOfLocation.at(static_cast<std::size_t>(location)),
      .OnOpen = std::move(onOpen),
      .OnClosed = std::move(onClosed)};
  if (!IsWon()) return _ui.OpenFinishPopupLose(std::move(popup));
  return _ui.OpenRewardPopup(std::move(popup), _progress.GetRewards());
}

std::optional<std::string> CrocoQuestEvent::GetEventTitle() {
  return IsCanShowFullUi() ? std::optional(Assets().OwnText("um_croco_title")) : std::nullopt;
}

std::string CrocoQuestEvent::GetProgressText(std::string_view textKey, std::uint32_t count,
                                             std::uint32_t total) const {
  return ui::ToDisplayText(base::Format(Assets().OwnRawText(textKey), count, total));
}

}  // namespace croco
