#include "features/croco/screens/introduction.h"

#include "base/terms/window_ids.h"
#include "core/scene/frames.h"
#include "features/events/event_instance.h"
#include "features/events/host/croco_quest_cache.h"
#include "features/events/public_api.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/controls/vard_button.h"
#include "ui/texts/countdown_text.h"
#include "ui/windows/windows_manager.h"

namespace croco {

using base::WindowsId;
using events::EventCoreType;
using platform::ScreensAnalytics;

namespace {
std::shared_ptr<events::EventInstance> FindQuest(std::uint32_t eventId) {
  const auto* framework = events::EventsController::Instance();
  return framework ? framework->PublicApi().Find(EventCoreType::CrocoQuest, eventId) : nullptr;
}
}  // namespace

void CrocoQuestPopupController::Describe(engine::Fields& fields) {
  CardPopup::Describe(fields);
  fields("close", _closeButton);
  fields("timer", _timer);
}

// Opens the popup. The quest's screen only opens after the popup has closed, so that their animations don't
// overlap.
void CrocoQuestPopupController::Open(CrocoQuestPopupConfig config) {
  const auto onClosed = [wantsToPlay = _wantsToPlay, eventId = config.EventId] {
    if (!*wantsToPlay) return;
    const auto quest = FindQuest(eventId);
    if (quest) quest->OpenEventScreen(std::string(WindowsId::MainMenuWindow));
  };
  OpenCard({.ScreenId = std::string(WindowsId::CrocoQuestPopup), .OnClosed = onClosed});
  if (const auto quest = FindQuest(config.EventId))
    _timer->SetUnits("liveops_active_timer_", quest->Assets().TextKeySuffix());
  const auto getTimeLeft = [endTime = core::LocalTime::FromUnix(config.TimeLimit)] {
    return endTime - core::LocalNow();
  };
  const auto onTimeOver = [this] {
    if (IsSubscribed()) CloseAndReport("times_up");
  };
  _timer->Start(getTimeLeft, onTimeOver);
}

void CrocoQuestPopupController::OnSubscribe() {
  CardPopup::OnSubscribe();
  _clicks.Add(_closeButton, [this] { CloseAndReport("close"); });
  ScreensAnalytics::SendScreen(WindowsId::CrocoQuestPopup, WindowsId::MainMenuWindow);
  if (!_timer->IsRunning()) After(0, [this] { CloseAndReport("times_up"); });
}

void CrocoQuestPopupController::OnButtonClicked() {
  RequestButtonSound();
  *_wantsToPlay = true;
  CloseAndReport("start");
}

void CrocoQuestPopupController::CloseAndReport(std::string_view analyticsAction) {
  _timer->Stop();
  ClosePopUp();
  ScreensAnalytics::SendScreenAction(WindowsId::CrocoQuestPopup, analyticsAction);
}

// --- CrocoQuestMainScreenPopup

CrocoQuestMainScreenPopup::CrocoQuestMainScreenPopup(ui::WindowsManager& windows,
                                                     events::EventsPublicApi& api,
                                                     events::CrocoQuestCacheController& cache)
    : _windows(windows), _api(api), _cache(cache) {
  AddPopupCloseListener<CrocoQuestPopupController>(windows);
  _scope.Listen(api.EventLaunched, [this](std::uint32_t type, std::uint32_t, std::uint32_t) {
    if (type == EventCoreType::CrocoQuest && !_showRequest.IsRunning())
      _showRequest = core::DelayFrames([this] { ShowPopupRequest.Invoke(); }, 1);
  });
}

bool CrocoQuestMainScreenPopup::TryShow() {
  if (!_cache.NeedToShowOnBoardingPopup()) return false;
  const std::vector<events::EventPlayInfo> runningEvents = _api.GetAvailableLevelsCount();
  const auto quest =
      std::ranges::find(runningEvents, EventCoreType::CrocoQuest, &events::EventPlayInfo::EventTypeId);
  if (quest == runningEvents.end()) return false;
  _cache.OnBoardingPopupShowed();
  constexpr bool isPopup = true;
  return _windows.Open<CrocoQuestPopupController>(
      CrocoQuestPopupConfig{.TimeLimit = quest->FinishDateUnixSec, .EventId = quest->EventId}, isPopup);
}

}  // namespace croco
