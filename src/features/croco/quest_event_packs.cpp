// The CrocoQuestEvent functions that read and check its packs.
#include "base/text.h"
#include "base/text_list.h"
#include "features/croco/quest_event.h"
#include "features/croco/rules/balance_checks.h"
#include "features/events/content/event_colours.h"
#include "features/events/content/package_selection.h"

namespace croco {

using events::EventPackageType;
using events::MasterConfigEventPackage;

namespace {
// Group 0 has no number in its record names and is the group ValidateLevels() falls back to.
constexpr std::uint8_t DefaultSegment = 0;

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
}  // namespace

// Every type other than Banner goes to the reader for resources, so a new package type needs its
// own branch here.
std::string CrocoQuestEvent::FindPackContentError(EventPackageType type, ui::Pack& pack) {
  return type == EventPackageType::Banner ? _packs.ReadBannerAndFindError(pack)
                                          : _packs.ReadResourcesAndFindError(pack);
}

void CrocoQuestEvent::ReportInvalidPackage(const MasterConfigEventPackage& package,
                                           std::string_view message) const {
  // The error's name combines the type in lower case with the package's id, so that reports about
  // different packages can be told apart.
  const std::string type = base::ToLower(base::NameOf(package.PackageType));
  events::analytics::ValidationError(Meta(), base::Format("package_{0}_{1}", type, package.PackageId),
                                     message);
}

// --- balance (the quest's rules and levels)

std::uint8_t CrocoQuestEvent::SelectSegment() {
  // The flag, not the value, shows whether a group was selected, because 0 is itself a valid
  // group.
  if (HasFlag(events::EventFlags::SegmentSelected)) return QuestData().Segment;
  QuestData().Segment =
      static_cast<std::uint8_t>(Framework().Game().AdapterLevels.GetSegmentationParameter(EventType()));
  // Set the flag only after storing the segment, because from then on calls return the stored
  // value without asking the adapter again.
  SetFlag(events::EventFlags::SegmentSelected);
  return QuestData().Segment;
}

// Reads one record in three steps: get the bytes, deserialize them, then check the content. Each
// step reports its own error and ends the read, so a caller that gets std::nullopt has nothing
// left to report.
template <class Record>
std::optional<Record> CrocoQuestEvent::ReadValidRecord(const MasterConfigEventPackage& package,
                                                       std::string_view recordKind,
                                                       std::uint8_t segment) const {
  // For the kind "balance", segment 0 gives "crocoquest_balance" and segment 2 gives
  // "crocoquest_balance_2". The segment is passed as an int because std::uint8_t is normally a
  // character type.
  const std::string path = base::Format(segment == DefaultSegment ? "crocoquest_{0}" : "crocoquest_{0}_{1}",
                                        recordKind, int{segment});
  const auto bytes = GetBytesFromLevelPack(path);
  if (!bytes) {
    ReportInvalidPackage(package, base::Format("{0} bytes are null. path: {1}", recordKind, path));
    return std::nullopt;
  }
  auto record = serialization::TryDeserialize<Record>(*bytes);
  if (!record) {
    ReportPackageException(package, events::ExceptionReason::parse_error, "cant deserialize. path: " + path);
    return std::nullopt;
  }
  // The type of the record selects the overload of FindErrors(), so each Record used with this
  // template needs one.
  if (const std::string errors = FindErrors(*record); !errors.empty()) {
    ReportInvalidPackage(package, base::Format("path: {0}. error: {1}", path, errors));
    return std::nullopt;
  }
  return record;
}

auto CrocoQuestEvent::ReadLevels(const MasterConfigEventPackage& package, std::uint8_t segment) const
    -> std::optional<Levels> {
  const auto balance = ReadValidRecord<CrocoQuestEventBalanceData>(package, "balance", segment);
  if (!balance) return std::nullopt;
  // Meta has a value here, because FindErrors() rejects a balance without it. Without UseSequence
  // no sequence record is read, so a pack may omit it.
  if (!balance->Meta->UseSequence) return Levels{.Balance = *balance, .Sequence = {}};
  const auto sequence = ReadValidRecord<CrocoQuestEventSequenceData>(package, "sequence", segment);
  // A quest that needs a sequence can't run on its balance alone, so a bad sequence rejects both
  // records.
  if (!sequence) return std::nullopt;
  return Levels{.Balance = *balance, .Sequence = *sequence};
}

// Selects the group, reads its levels and passes them to the progress controller. Returns false,
// leaving the progress untouched, only if neither the group's own levels nor the default ones are
// valid.
bool CrocoQuestEvent::ValidateLevels(const MasterConfigEventPackage& package) {
  std::uint8_t segment = SelectSegment();
  auto levels = ReadLevels(package, segment);
  // If group 2 has no valid levels, for example, this tries "crocoquest_balance" next. The errors
  // of the first read have been reported by then, even if the second read succeeds. Group 0 isn't
  // read twice.
  if (!levels && segment != DefaultSegment) {
    segment = DefaultSegment;
    levels = ReadLevels(package, segment);
  }
  if (!levels) return false;
  // Only change the segment (the player's group) in memory. ApplyBalances() then saves it together with the
  // flag BalanceApplied.
  const bool isSegmentFinal = HasFlag(events::EventFlags::BalanceApplied);
  if (!isSegmentFinal) QuestData().Segment = segment;
  // ApplyBalances() sets BalanceApplied, so the flag has to be read before this call. Afterwards
  // it would be set even on the first run, and the segment chosen by the fallback would never be
  // stored.
  _progress.ApplyBalances(levels->Balance, levels->Sequence);
  InvokeLevelsValidated();
  return true;
}

// --- colours for windows of the core game

std::optional<events::EventWinScreenData> CrocoQuestEvent::GetWinScreenData() {
  // Only a quest with its own sequence changes the win screen. Other quests count any level of the
  // game.
  if (IsRetired() || !IsCanShowFullUi() || !_progress.UseSequence()) return std::nullopt;
  const auto colours = events::ReadWinScreenData(Assets(), "um_ev_croco_winscreen_");
  // One missing colour is enough to drop the whole set, so the window never gets a partly filled
  // one.
  if (colours.MissingKeys.empty()) return colours.Found;
  ReportMissingColours("win screen", colours.MissingKeys);
  return std::nullopt;
}

std::optional<ui::EventActionSheetData> CrocoQuestEvent::GetActionSheetData() {
  if (IsRetired() || !IsCanShowFullUi() || !_packs.UseCustomActionSheet) return std::nullopt;
  // These suffixes must match those in ReportedColours. A suffix that isn't in that table would be
  // left out of the error report.
  const auto colours = events::ReadActionSheetData(Assets(), "um_ev_croco_action_sheet_",
                                                   {.TextDefault = "text",
                                                    .TextDisabled = "text_disabled",
                                                    .SheetBackground = "background",
                                                    .BackgroundPressed = "pressed",
                                                    .Separator = "separator"});
  if (colours.MissingKeys.empty()) return colours.Found;
  ReportMissingColours("action sheet", colours.MissingKeys);
  return std::nullopt;
}

void CrocoQuestEvent::ReportMissingColours(std::string_view windowName, std::string_view missingKeys) const {
  base::TextList reportedNames;
  for (const auto& [keySuffix, reportedName] : ReportedColours) {
    // The underscore and the comma make the search match a whole suffix. For a missing
    // "text_disabled" key, "_text," isn't found but "_text_disabled," is. Without the comma,
    // "text" would be reported too.
    const std::string endOfKey = base::Format("_{0},", keySuffix);  // each key in the list ends with a comma
    const bool isMissing = missingKeys.find(endOfKey) != std::string_view::npos;
    if (isMissing) reportedNames.Add(reportedName);
  }
  // The error is attached to the current resources package. If there is none, nothing is reported.
  if (const auto* resourcePackage = events::GetPackage(StoredPackages().Current, EventPackageType::Resources))
    ReportPackageException(*resourcePackage, events::ExceptionReason::no_data,
                           base::Format("{0}. has no values for: {1}", windowName, reportedNames.Text()));
}

}  // namespace croco
