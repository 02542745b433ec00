/*
 * Drives one race by the responses of its backend. Each readable response starts the downloads and
 * the state machine, caches the awards, and ends the race if the result has arrived. Won levels go
 * the other way: they are saved to the progress file first and then sent, and those won while a
 * request is running are sent after its response. The saved server time serves as the race's
 * clock, so its dates don't depend on the device clock once a response has been stored.
 */
#include "features/team_race/race_event.h"

#include "features/team_race/race_analytics.h"

namespace team_race {

using events::EventFlags;

TeamRaceEvent::TeamRaceEvent(events::ContestModule& module, const events::MasterConfigEvent& config,
                             events::ContestData::RecordPointer record)
    : ContestEvent(module, config, std::move(record),
                   {.HasResultFromServer = true, .LaunchNeedsLevels = false}),
      _file(events::ProgressFileSettings(module, EventId())),
      _timers(Framework().Game().Engine,
              [this] { return core::ServerTime::FromUnix(RaceData().Backend.ServerTime); }),
      _onboarding(*this, EventData().Onboarding, [this](std::uint32_t steps) {
        // The onboarding steps are in the same file as the progress, so one save writes both.
        _file.Data().Onboarding = steps;
        SaveProgress();
      }) {}

void TeamRaceEvent::Initialize() {
  _subscriptions.Listen(_backend.DataReceived, [this] { OnDataReceived(); });
  // The server reports an unpublished race as a failed request.
  const auto rememberIfUnpublished = [this](events::ExceptionReason) { _wasHidden = _backend.IsHidden(); };
  _subscriptions.Listen(_backend.DataReceiveFailed, rememberIfUnpublished);
  _subscriptions.Listen(_backend.ServerTimeUpdated, [this] { _timers.UpdateAllTimers(); });
  // This must come after the subscriptions. A saved response raises DataReceived inside this call,
  // and the race would miss it if nobody listened yet.
  _backend.Initialize();
}

void TeamRaceEvent::OnDataReceived() {
  // Compare with the old value before the next line overwrites it. The value is true at launch, so
  // the first response that makes the race visible requests the banner, even if it is a saved one.
  const bool isNoLongerHidden = _wasHidden && !_backend.IsHidden();
  _wasHidden = _backend.IsHidden();
  if (isNoLongerHidden && IsCanShowFullUi()) RequestShowBanner();
  StartPackageDownloads();
  StartStateMachine();
  // The race may be retired by now. Its backend is stopped on retiring, so no awards may be cached
  // and no request sent after this point.
  if (IsRetired()) return;
  CacheAwards();
  // The saved flag ensures that the assignment to a team is reported once per race, not after each
  // response or launch.
  const bool isNewlyAssignedToTeam = !Response().Teams.empty() && !Progress().CalibrationFinish;
  if (isNewlyAssignedToTeam) {
    Progress().CalibrationFinish = true;
    SaveProgress();
    analytics::OnCalibrationFinished(*this);
  }
  FinishIfResultReceived();
  // Send the levels that the player has won during the request. Don't send anything once the result is known,
  // because the next response would remove the race before the player has seen the result.
  const bool hasUnsentLevels = !Progress().CompletedLevels.empty();
  // DataReceived is also raised for invalid content. Without the check for success, such a
  // response would lead to an immediate new request, and possibly to an endless series of them.
  if (_backend.IsLastRequestWasSuccessful() && hasUnsentLevels && !HasResult()) _backend.RequestData();
}

std::uint32_t TeamRaceEvent::ServerDate() const {
  const std::uint32_t serverTime = RaceData().Backend.ServerTime;
  return serverTime != 0 ? serverTime : events::LocalUnixTime();
}

base::TimeSpan TeamRaceEvent::UiTimeSpan() const {
  const base::TimeSpan remainingAtResponse =
      core::ServerTime::FromUnix(FinishDate()) - core::ServerTime::FromUnix(ServerDate());
  const std::uint32_t localResponseTime = RaceData().Backend.LocalTime;
  if (localResponseTime == 0) return remainingAtResponse;
  // If the device clock has been set back, don't show more time than was left at the last response.
  const base::TimeSpan sinceResponse =
      std::max(base::TimeSpan(), core::LocalNow() - core::LocalTime::FromUnix(localResponseTime));
  // If 3600 seconds were left at the response and the device clock has advanced by 600 since then,
  // the result is 3000. It isn't limited to zero, so it becomes negative after 3600 seconds.
  return remainingAtResponse - sinceResponse;
}

void TeamRaceEvent::AddWonLevel(int score) {
  if (!TryCountWin()) return;
  // ServerDate() stands still between responses, so two levels won between the same two responses
  // get the same timestamp.
  AddLevel(Progress().CompletedLevels, {.Score = score, .Timestamp = ServerDate()});
  SaveProgress();
  // The level is saved before this call, because the call does nothing while a request is running.
  // OnDataReceived() then finds the level in the progress and sends it.
  _backend.RequestData();
}

void TeamRaceEvent::RequestStartLevel() {
  if (IsFinished()) return Framework().Ui().OpenStartScreen();
  RequestLevelStart({.UseAnyLevel = true});
}

std::optional<std::string> TeamRaceEvent::GetEventTitle() {
  return IsCanShowFullUi() ? std::optional(Assets().OwnText("um_tr_title")) : std::nullopt;
}

std::string TeamRaceEvent::ReadPack(events::EventPackageType type, ui::Pack& pack) {
  return type == events::EventPackageType::Banner ? _packs.ReadBanner(pack) : _packs.ReadResources(pack);
}

void TeamRaceEvent::ReportInvalidPackage(const events::MasterConfigEventPackage& package,
                                         std::string_view message) const {
  ReportPackageException(package, events::ExceptionReason::invalid_value, message);
}

// Ends the race once the server has sent the result. This doesn't require the packs, so the awards are
// claimed even if the packs are missing.
void TeamRaceEvent::FinishIfResultReceived() {
  // This is checked both after a response and after the start check, because either can come last.
  // The response time is 0 after a launch, so a saved response alone can't end the race. A
  // response at exactly the finish date doesn't end it either.
  if (HasFlag(EventFlags::ConditionsPassed) && _backend.LastResponseTime() > FinishDate())
    OnFinishReached(events::FinishReason::Complete);
}

void TeamRaceEvent::ClaimAwards() {
  for (const auto& award : Response().ResultAwards) {
    // An id of 0 ends the list. With the ids 12, 0 and 15, only 12 is claimed.
    if (award.AwardId == 0) break;
    CacheAward(award.AwardId);
    ClaimAward(award.AwardId);
  }
}

void TeamRaceEvent::OnResult() {
  analytics::OnEventFinished(*this);
  if (IsCanShowFullUi()) ShowPopupRequest.Invoke();
}

void TeamRaceEvent::OnRetiring() {
  _backend.Stop();
  _ui.OnRetiring();
}

bool TeamRaceEvent::OpenFinishPopup(events::FinishPopupLocation location, events::Action onOpen,
                                    events::Action onClosed) {
  using events::OpenPlacement;
  const bool isOnWinScreen = location == events::FinishPopupLocation::WinScreen;
  events::CommonPopupSettings popup{
      .OpenPlacement = isOnWinScreen ? OpenPlacement::g_event_winscreen : OpenPlacement::ge_screen,
      .Additions = analytics::GetAdditionsDict(*this),
      .OnOpen = std::move(onOpen),
      .OnClosed = std::move(onClosed)};
  // An empty list of result awards means that the player has won nothing.
  if (Response().ResultAwards.empty()) return _ui.OpenFinishPopupLose(std::move(popup));
  return _ui.OpenRewardPopup(std::move(popup), Response().ResultAwards);
}

}  // namespace team_race
