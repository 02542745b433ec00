#include "features/croco/quest_event.h"

#include <algorithm>

#include "base/text.h"
#include "base/text_list.h"
#include "features/croco/rules/balance_checks.h"
#include "features/events/content/event_colours.h"
#include "ui/texts/plain_text.h"

namespace croco {

using events::EventFlags;
using events::EventPackageType;
using events::FinishPopupLocation;
using events::MasterConfigEventPackage;
using events::OpenPlacement;

namespace {
constexpr int OnboardingTotalSteps = 4;

// Each colour's key suffix, and its name in error reports.
constexpr std::pair<std::string_view, std::string_view> ReportedColours[]{
    {"gradient_top", "gradient_top"},
    {"gradient_center", "gradient_center"},
    {"gradient_bottom", "gradient_bottom"},
    {"overlay_top", "overlay_top"},
    {"overlay_bottom", "overlay_bottom"},
    {"shadow", "shadow"},
    {"button", "button_fill"},
    {"text", "text_default"},
    {"text_disabled", "text_disabled"},
    {"background", "sheet_bg"},
    {"pressed", "bg_pressed"},
    {"separator", "separator"}};

constexpr std::uint8_t DefaultSegment = 0;

struct QuestLevels {
  CrocoQuestEventBalanceData Balance;
  CrocoQuestEventSequenceData Sequence;  // empty if any level of the game counts
};

template <class Record>
std::optional<Record> ReadValidRecord(const CrocoQuestEvent& event,
                                      const events::MasterConfigEventPackage& package,
                                      std::string_view recordKind, std::uint8_t segment) {
  const std::string path = base::Format(segment == DefaultSegment ? "crocoquest_{0}" : "crocoquest_{0}_{1}",
                                        recordKind, int{segment});
  const auto bytes = event.GetBytesFromLevelPack(path);
  if (!bytes) {
    event.ReportInvalidPackage(package, base::Format("{0} bytes are null. path: {1}", recordKind, path));
    return std::nullopt;
  }
  auto record = serialization::TryDeserialize<Record>(*bytes);
  if (!record) {
    event.ReportPackageException(package, events::ExceptionReason::parse_error,
                                 "cant deserialize. path: " + path);
    return std::nullopt;
  }
  if (const std::string errors = FindErrors(*record); !errors.empty()) {
    event.ReportInvalidPackage(package, base::Format("path: {0}. error: {1}", path, errors));
    return std::nullopt;
  }
  return record;
}

// Returns the levels for one group of players (segment). If there are no valid ones, reports the error and
// returns std::nullopt.
std::optional<QuestLevels> ReadQuestLevels(const CrocoQuestEvent& event,
                                           const events::MasterConfigEventPackage& package,
                                           std::uint8_t segment) {
  const auto balance = ReadValidRecord<CrocoQuestEventBalanceData>(event, package, "balance", segment);
  if (!balance) return std::nullopt;
  if (!balance->Meta->UseSequence) return QuestLevels{.Balance = *balance, .Sequence = {}};
  const auto sequence = ReadValidRecord<CrocoQuestEventSequenceData>(event, package, "sequence", segment);
  if (!sequence) return std::nullopt;
  return QuestLevels{.Balance = *balance, .Sequence = *sequence};
}
}  // namespace

CrocoQuestEvent::CrocoQuestEvent(events::ContestModule& module, const events::MasterConfigEvent& config,
                                 events::ContestData::RecordPointer record, bool useOpenFade)
    : ContestEvent(module, config, std::move(record)),
      _onboarding(Meta(), OnboardingTotalSteps, _progress.EventData().Onboarding,
                  [this](std::uint32_t steps) { _progress.SaveOnboarding(steps); }),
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
  if (!IsRetired() && !_progress.UseSequence() && TryCountWin()) _progress.FinishLevel();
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

// --- packs

std::string CrocoQuestEvent::ReadPack(EventPackageType type, ui::Pack& pack) {
  return type == EventPackageType::Banner ? _packs.ReadBanner(pack) : _packs.ReadResources(pack);
}

void CrocoQuestEvent::ReportInvalidPackage(const MasterConfigEventPackage& package,
                                           std::string_view message) const {
  const std::string type = base::ToLower(base::NameOf(package.PackageType));
  events::analytics::ValidationError(Meta(), base::Format("package_{0}_{1}", type, package.PackageId),
                                     message);
}

std::uint8_t CrocoQuestEvent::SelectSegment() {
  if (HasFlag(EventFlags::SegmentSelected)) return QuestData().Segment;
  QuestData().Segment =
      static_cast<std::uint8_t>(Framework().Game().AdapterLevels.GetSegmentationParameter(EventType()));
  SetFlag(EventFlags::SegmentSelected);
  return QuestData().Segment;
}

bool CrocoQuestEvent::ValidateLevels(const MasterConfigEventPackage& package) {
  std::uint8_t segment = SelectSegment();
  auto levels = ReadQuestLevels(*this, package, segment);
  if (!levels && segment != DefaultSegment) {
    segment = DefaultSegment;
    levels = ReadQuestLevels(*this, package, segment);
  }
  if (!levels) return false;
  // Only change the segment (the player's group) in memory. ApplyBalances() then saves it together with the
  // flag BalanceApplied.
  const bool isSegmentFinal = HasFlag(EventFlags::BalanceApplied);
  if (!isSegmentFinal) QuestData().Segment = segment;
  _progress.ApplyBalances(levels->Balance, levels->Sequence);
  InvokeLevelsValidated();
  return true;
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

// --- colours for windows of the core game

std::optional<events::EventWinScreenData> CrocoQuestEvent::GetWinScreenData() {
  if (IsRetired() || !IsCanShowFullUi() || !_progress.UseSequence()) return std::nullopt;
  return events::ReadWinScreenData(Assets(), "um_ev_croco_winscreen_")
      .GetOrReport([this](const auto& missingKeys) { ReportMissingColours("win screen", missingKeys); });
}

std::optional<ui::EventActionSheetData> CrocoQuestEvent::GetActionSheetData() {
  if (IsRetired() || !IsCanShowFullUi() || !_packs.UseCustomActionSheet) return std::nullopt;
  return events::ReadActionSheetData(Assets(), "um_ev_croco_action_sheet_")
      .GetOrReport([this](const auto& missingKeys) { ReportMissingColours("action sheet", missingKeys); });
}

void CrocoQuestEvent::ReportMissingColours(std::string_view windowName,
                                           std::span<const std::string> missingKeys) const {
  base::TextList reportedNames;
  for (const auto& [keySuffix, reportedName] : ReportedColours) {
    const std::string endOfKey = base::Format("_{0}", keySuffix);
    const bool isMissing =
        std::ranges::any_of(missingKeys, [&](const std::string& key) { return key.ends_with(endOfKey); });
    if (isMissing) reportedNames.Add(reportedName);
  }
  if (const auto* resourcePackage = events::GetPackage(StoredPackages().Current, EventPackageType::Resources))
    ReportPackageException(*resourcePackage, events::ExceptionReason::no_data,
                           base::Format("{0}. has no values for: {1}", windowName, reportedNames.Text()));
}

}  // namespace croco
