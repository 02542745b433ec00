// The main class of the seasonal events. Provides the current event and the data for its screens.
//
// If there is no current event, queries return −1, false, null or an empty value.
#pragma once

#include <memory>

#include "base/scope.h"
#include "base/vdr/vdr_package_parser.h"
#include "core/json/json.h"
#include "engine/draw/shared_picture.h"
#include "features/seasons/host.h"
#include "features/seasons/live_ops_settings.h"
#include "features/seasons/rules/common_progress.h"
#include "features/seasons/rules/live_ops_event.h"

namespace ui {
class WindowsManager;
}

namespace seasons {

class LiveOpsModule;
class LiveOpsResourceManager;
struct NotificationData;

enum class VdrTextureType;
enum class SoundPlacement { ButtonClick = 0, TrophySound = 1, WinSound = 2 };

class LiveOpsException : public std::logic_error {
 public:
  LiveOpsException() : logic_error("Module is not initialized completely") {}
};

// The signals of LiveOpsController.
struct LiveOpsSignals {
  base::Signal<> EventChanged;
  base::Signal<LiveOpsEvent&, LiveOpsEventState> EventStateChanged;
  // Raised when the event's banner is ready, and again when all its screens are ready.
  base::Signal<LiveOpsEvent&> EventInitializationStateChanged;
  base::Signal<int, const RewardItems&> ApplyReward;
  base::Signal<int, LiveOpsEventState> EventFinished;
  base::Signal<const LiveOpsStageBasedProgress&, const LiveOpsSequence&> SequenceUpdated;
};

class LiveOpsController : public base::Tracked, public LiveOpsSignals {
 public:
  explicit LiveOpsController(LiveOpsSettings settings);
  ~LiveOpsController();
  static LiveOpsController* Instance();  // from the service container; may be null

  // Loads the stored list of events and requests a new one from the server. Only the first call has an
  // effect.
  void Initialize(const LiveOpsInitializationData& data, std::string_view startLink = {});
  bool IsEnabled() const { return _module != nullptr; }

  // --- the current event
  std::shared_ptr<LiveOpsEvent> CurrentEvent() const;
  EventTag CurrentTag() const;
  int CurrentEventId() const { return CurrentTag().Id; }
  int CurrentSegment() const { return CurrentTag().Segment; }
  bool IsUniversalEvent() const;

  void UpdateState(bool endsWhenTimeIsUp);  // updates the current event, or selects one if there is none
  // Permanently finishes the event and closes its windows. Does nothing if it isn't the current event.
  void SetEventFinished(int eventId);
  static bool IsUiTimeFinished(core::LocalTime finishTime);
  static core::LocalTime GetUiFinishTime(const LiveOpsEventProgress& progress, int duration);

  // --- finished events; these functions throw LiveOpsException before the initialisation
  LiveOpsEventState GetStartEventState() const;
  std::vector<LiveOpsFinishedEvent> GetFinishedEvents(LiveOpsEventState state) const;

  // --- screens; the functions that open one return false if a pack of the event is missing or invalid
  bool OpenLiveOpsEventScreen(LiveOpsScreenPlacement placement);
  bool OpenLiveOpsScreenFromGame() { return OpenLiveOpsEventScreen(LiveOpsScreenPlacement::GameScreen); }
  bool OpenLiveOpsScreenFromWinScreen() { return OpenLiveOpsEventScreen(LiveOpsScreenPlacement::WinScreen); }
  bool OpenLiveOpsFromBanner() { return OpenLiveOpsEventScreen(LiveOpsScreenPlacement::Banner); }
  bool OpenLiveOpsScreenFromDeeplink(const std::string& link);
  void OnBannerClicked();
  void PlaySound(SoundPlacement placement) const;
  std::vector<NotificationData> GetNotifications() const;

  // --- levels and rewards
  const LiveOpsLevel* GetLevel(std::string_view levelId) const;
  RewardItems GetRewardsToShow(const RewardItems& allRewards) const;

  // --- packs
  engine::SharedPicture GetSprite(std::string_view path, PackId pack, VdrTextureType type) const;
  engine::SharedPicture GetSpriteFromLevelsPack(std::string_view path) const;
  // Returns the name of the picture for award number `quality`, or an empty string if the event's resource
  // pack has no such award.
  std::string GetCustomAward(int quality) const;
  bool IsInternetConnection() const;
  bool IsNoDiskSpace() const;  // the last download failed because the storage is full

  struct Gradient {
    base::Colour Top;
    base::Colour Bottom;
  };
  static std::optional<Gradient> TryGetEventGradientColor();
  static std::optional<base::Colour> TryGetWinScreenShadowColor();

  // Imports the player's progress from the old Android or iOS app, unless this game already has some. Must be
  // called before Initialize.
  static void MigrateToVardLiveOps(core::IDataProvider& store, ILiveOpsProgressCollection& collection,
                                   const LiveOpsCommonProgress& previous,
                                   const std::optional<LiveOpsEventProgress>& event,
                                   const std::optional<LiveOpsPostcardLevelsProgress>& postcards,
                                   const std::optional<MapProgress>& map);

  // --- parts, available after the initialisation
  const LiveOpsSettings& Settings() const { return _settings; }
  ILiveOpsUiAdapter& UiAdapter() const;
  ILiveOpsAppStateSender& AppStateSender() const;
  ui::WindowsManager& WindowsManager() const;  // only for the windows of the seasonal events
  LiveOpsSubControllerCommonProgress& CommonProgress() const;
  LiveOpsResourceManager& ResourceManager() const;

  // Currently unused, except by tests and by the functions above:
  std::string CurrentEventAnalyticsId() const { return CurrentTag().AnalyticsId; }
  const LiveOpsEventConfig* CurrentEventConfig() const;
  const LiveOpsBundleData* CurrentEventBundleData() const;
  const LiveOpsConfig& Config() const;
  std::vector<int> GetFinishedEvents() const;
  std::optional<LiveOpsProgressKeyValue> GetCustomValue(int eventId, std::string_view key) const;
  bool SetCustomValue(int eventId, std::string_view key, std::optional<std::string> value);
  bool OpenLiveOpsScreenFromLoseScreen() {
    return OpenLiveOpsEventScreen(LiveOpsScreenPlacement::LoseScreen);
  }
  void OpenStartScreen();
  void HideAllLiveOpsUi();

  const std::vector<LiveOpsLevel>* GetAllLevels() const;
  const LiveOpsLevel* GetLevel(int levelNum) const;
  int GetLevelNumber(std::string_view levelId) const;
  std::optional<std::vector<LiveOpsLevel>> GetLevels(LiveOpsLevelState state) const;
  std::optional<std::vector<LiveOpsLevel>> GetStageLevels(std::string_view levelId) const;
  int GetLevelsCount(LiveOpsLevelState state) const;
  int GetTotalLevelsCount() const;
  int GetCountOfLevelsToPlay() const;

  std::optional<std::string> GetLevelString(std::string_view name) const;
  std::optional<base::Bytes> GetLevelBytes(std::string_view name) const;
  template <class T>
  std::optional<T> GetFromLevelsPack(std::string_view name) const {
    return core::FromJson<T>(GetLevelString(name).value_or(""));
  }
  std::optional<base::VDRPackageParser> GetCurrentLevelPackParser() const;
  std::optional<base::Path> GetPackFileByEventId(int eventId, LiveOpsResourceType type) const;
  base::Path GetPackByPackId(int packId, LiveOpsResourceType type) const;

  // GetSyncData copies the player's progress to other storage, and MergeSyncData merges it back.
  void GetSyncData(core::IDataProvider& syncStore, ILiveOpsProgressCollection& syncCollection) const;
  void MergeSyncData(const core::IDataProvider& syncStore, ILiveOpsProgressCollection& syncCollection);

 private:
  void MergeEvent(int eventId, const LiveOpsEventProgress& syncedProgress,
                  ILiveOpsProgressCollection& syncCollection);

  LiveOpsSettings _settings;
  std::unique_ptr<LiveOpsModule> _module;  // null before the initialisation
  int _finishingEventId = NoEvent;         // while SetEventFinished is running
};

}  // namespace seasons
