// Tests seasonal events without the rest of the game. The player is simulated, and the tests decide how the
// server responds. Each event has four packs: its banner, pictures, texts and levels.
//
//   SetServerEvents({MakeEvent(1)});
//   StartAndDownload();
//   CompleteLevels({"1"});
//   Restart();
#pragma once

#include <gmock/gmock.h>

#include "content/network/web_request_provider.h"
#include "engine/web/in_process_transport.h"
#include "features/seasons/live_ops_controller.h"
#include "features/seasons/presentation.h"
#include "features/seasons/rules/progress_collection.h"
#include "tests/support/ui_test.h"
#include "ui/popups/vard_popup.h"
#include "ui/sound/playback_controller.h"

namespace test {

struct SeasonsPlayer final : seasons::ILiveOpsAppStateSender,
                             seasons::ILiveOpsUiAdapter,
                             seasons::ILiveOpsPresentation,
                             seasons::IMedals,
                             seasons::IStorageInfoProvider {
  seasons::AppStateSignals signals;
  int sessionNumber = 1;
  int completedLevels = 0;  // outside of seasonal events
  int segment = 0;
  core::LocalTime installTime = core::LocalNow();
  std::optional<std::string> levelPackError;
  int levelPackChecks = 0;
  std::int64_t freeBytes = 100 << 20;
  std::vector<std::uint32_t> medals;
  std::vector<seasons::EventScreenSettings> openedScreens;

  seasons::AppStateSignals& Signals() override { return signals; }
  bool IsTutorialComplete() const override { return true; }
  int SessionNumber() const override { return sessionNumber; }
  int LevelsComplete() const override { return completedLevels; }
  core::LocalTime InstallDate() const override { return installTime; }
  bool CanShowReward(seasons::LiveOpsRewardType type) const override {
    return type == seasons::LiveOpsRewardType::Medal;
  }
  void RequestLevelStart(const seasons::PlayRequestData&) override {}
  int GetContentSegment() override { return segment; }
  std::optional<std::string> ValidateLevelPack() override {
    ++levelPackChecks;
    return levelPackError;
  }
  std::string GetBannerType() const override { return "standard"; }

  void OpenStartScreen() override {}
  void CloseStartScreen() override {}
  void OpenLoadingScreen() override {}
  void ReadyToShowEvent() override {}
  void OpenAlertPopup(seasons::LiveOpsAlertPopupType) override {}

  void AddPack(const seasons::LiveOpsEvent&, seasons::LiveOpsResourceType) override {}
  void RemovePacks() override {}
  std::string GetTranslation(std::string_view key) const override { return std::string(key); }
  bool IsBannerView(const ui::Pack& pack, std::string_view layout) const override { return pack.Has(layout); }
  void OpenEventScreen(ui::WindowsManager&, const seasons::EventScreenSettings& settings) override {
    openedScreens.push_back(settings);
  }

  std::int64_t GetAvailableSpace() const override { return freeBytes; }
  void CacheThumbnail(std::uint32_t) override {}
  void Claim(std::uint32_t awardId) override { medals.push_back(awardId); }
};

class SeasonsModule : public UiTest {
 protected:
  using PackFiles = std::map<std::string, std::string>;  // the keys are the paths inside the pack
  using enum seasons::LiveOpsLevelState;
  static constexpr int OneDay = 86'400;
  static constexpr int EventDuration = 14 * OneDay;
  static constexpr std::uint32_t FirstMedal = 1005, SecondMedal = 1006;
  static constexpr const char* FirstVersion = "2026-01-01T00:00:00Z";
  static constexpr const char* NextVersion = "2026-02-01T00:00:00Z";
  static constexpr const char* ThirdVersion = "2026-03-01T00:00:00Z";

  SeasonsModule();
  void TearDown() override;

  // --- the server
  // Describes an event with a map. The first stage has the levels "1" and "2", and the second stage has the
  // level "3". The player earns `FirstMedal` after two levels and `SecondMedal` after three.
  static seasons::LiveOpsEventConfig MakeEvent(int id, std::map<std::string, std::string> conditions = {});
  void SetServerEvents(std::vector<seasons::LiveOpsEventConfig> events);
  void UploadPack(const std::string& url, const PackFiles& files);
  void UploadLevels(const std::string& url, const std::string& levelList);  // as a pack
  using LevelIds = std::vector<std::string>;
  // Creates a list of levels as JSON. For example, {{"1", "2"}, {"3"}} are two levels in the first stage and
  // one in the second. `rewards` is a JSON array.
  static std::string MakeLevelList(const std::vector<LevelIds>& stages, std::string_view rewards = {});
  static PackFiles MakeBannerPack();
  static PackFiles MakeResourcePack();
  std::vector<std::string> TakeRequests();  // addresses without "https://"

  // --- the game
  void StartController(std::string_view link = {});
  void StartAndDownload(std::string_view link = {});  // also waits for downloads
  void Restart(double secondsLater = 0);
  void StartNewSession();
  void MarkBannerAsSeen();
  void MarkEventScreenAsOpened();
  void CompleteLevels(const LevelIds& levelIds);
  seasons::LiveOpsEvent& GetEvent() const;
  std::vector<seasons::LiveOpsLevelState> GetLevelStates() const;
  // Returns the values of `parameters` for each new analytics event called `name`, separated by spaces.
  std::vector<std::string> TakeReports(std::string_view name, const std::vector<std::string>& parameters);
  void ClearReports();

  std::string _configResponse = R"({"content": []})";
  std::string _cdnResponse = R"({"content": {"api": ["https://a"]}})";
  std::map<std::string, base::Bytes> _cdnFiles;  // the key is the address relative to a CDN
  std::map<std::string, int> _failures;          // the beginning of an address and an HTTP status
  std::vector<engine::SentRequest> _requests;
  SeasonsPlayer _player;
  seasons::SudokuLiveOpsProgressCollection _collection{_store};
  std::unique_ptr<seasons::LiveOpsController> _controller;

 private:
  engine::ServerResponse HandleRequest(const engine::SentRequest& request);

  ui::WindowsManager& _windows;
  content::EngineWebRequestProvider _web;
  ui::PlaybackController _playback{_engine};
  std::vector<std::string> _reports;
};

}  // namespace test
