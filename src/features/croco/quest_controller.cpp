#include "features/croco/quest_controller.h"

#include "platform/notifications/reminder_plan.h"

namespace croco {

namespace {
constexpr events::ModuleInfo QuestModule{.EventTypeId = events::EventCoreType::CrocoQuest,
                                         .EventTypeName = "croco-quest",
                                         .Version = "1.1.1",
                                         .ModuleDirectory = "com.vardimont.events.crocoquest",
                                         .EnableKey = "events_croco_quest_enabled",
                                         .Deeplink = "croco"};

constexpr platform::ReminderRule QuestReminders[]{{.Id = "crocoquest_notiffication_start_",
                                                   .TitleKey = "um_croco_notiffication_1d_title",
                                                   .TextKey = "um_croco_notiffication_1d_body",
                                                   .Rank = 0,
                                                   .Timing = platform::ReminderTime::SoonAfterStart},
                                                  {.Id = "crocoquest_notiffication_1dayleft_",
                                                   .TitleKey = "um_croco_notiffication_1l_title",
                                                   .TextKey = "um_croco_notiffication_1l_body",
                                                   .Rank = 1,
                                                   .Timing = platform::ReminderTime::LastChance,
                                                   .TimeOfDay = platform::ClockTime(10, 30)},
                                                  {.Id = "crocoquest_notiffication_nexttry_",
                                                   .TitleKey = "um_croco_notiffication_next_try_title",
                                                   .TextKey = "um_croco_notiffication_next_try_body",
                                                   .Rank = 2,
                                                   .Timing = platform::ReminderTime::AfterWait}};
}  // namespace

CrocoQuestController::CrocoQuestController(events::EventsController& framework, CrocoQuestSettings settings)
    : ContestModuleOf(framework, QuestModule), _settings(std::move(settings)) {}

std::shared_ptr<events::ContestEvent> CrocoQuestController::CreateEventInstance(
    const events::MasterConfigEvent& config, events::ContestData::RecordPointer record) {
  return std::make_shared<CrocoQuestEvent>(*this, config, std::move(record), _settings.UseOpenFade);
}

std::uint32_t CrocoQuestController::SegmentOf(const events::ContestRecord& record) const {
  return static_cast<const CrocoQuestEventMetaData&>(record).Segment;
}

void CrocoQuestController::AnyLevelCompleted(const events::AnyLevel& level) {
  if (!events::HasMode(_settings.CountedGameModes, level.GameType)) return;
  for (const auto& quest : Events()) quest->AnyLevelCompleted();
}

void CrocoQuestController::AnyLevelLose(const events::AnyLevel& level) {
  if (!events::HasMode(_settings.CountedGameModes, level.GameType)) return;
  for (const auto& quest : Events()) quest->AnyLevelLose();
}

bool CrocoQuestController::TryShowPreWinScreenAnimation(const Action& onDone) {
  if (!_settings.ShowPreWinAnimation) return false;
  for (const auto& quest : Events()) {
    const CrocoQuestEventProgressController& progress = quest->Progress();
    const bool countsAnyLevel = !progress.UseSequence();
    const bool hasNewProgress = progress.EventData().ProgressDiff.HasProgressToShowOnScreen;
    if (countsAnyLevel && hasNewProgress && quest->Ui().TryOpenEventScreenFromPreWin(onDone)) return true;
  }
  return false;
}

std::vector<events::WinScreenWidgetPair> CrocoQuestController::GetWidgets(base::GameType wonGameType) {
  std::vector<events::WinScreenWidgetPair> widgets;
  if (!events::HasMode(_settings.WinScreenWidgetModes, wonGameType)) return widgets;
  for (const auto& quest : Events())
    if (quest->IsCanShowFullUi() && (quest->IsActive() || quest->IsWon()))
      widgets.push_back({.Event = quest, .WidgetTemplate = quest->Packs().Widget});
  return widgets;
}

std::vector<platform::EventNotificationData> CrocoQuestController::GetNotifications() {
  using core::LocalTime;
  platform::ReminderPlan plan(core::LocalNow());
  for (const auto& quest : Events()) {
    if (!quest->IsActive() || !quest->IsCanShowFullUi()) continue;
    platform::RemindedEvent remindedEvent{.Id = quest->EventId(),
                                          .Start = LocalTime::FromUnix(quest->StartDate()),
                                          .Finish = LocalTime::FromUnix(quest->FinishDate()),
                                          .WasOpened = quest->HasFlag(events::EventFlags::ScreenShown)};
    if (quest->Progress().IsInNextTryTimeout())
      remindedEvent.WaitsUntil = LocalTime::FromUnix(quest->Progress().NextTryDate());
    plan.Add(remindedEvent, QuestReminders);
  }
  return ToNotifications(plan);
}

}  // namespace croco
