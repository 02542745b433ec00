// Two small live events for tests. "duel" is a contest that the player wins after two levels of any kind.
// "trail" is a chain with its own levels. The simulated server offers both, with packs that are created here.
#pragma once

#include "engine/web/in_process_transport.h"
#include "features/events/chains/chain_event.h"
#include "features/events/contests/contest_event.h"
#include "servers/events/event_kinds.h"
#include "tests/core/temporary_folder.h"
#include "tests/support/scenario.h"

namespace events::sample {

inline constexpr std::uint32_t DuelType = 201, TrailType = 203;
inline constexpr servers::Rounds WeeklyRounds{.interval = 7 * servers::Day, .duration = 4 * servers::Day};
inline constexpr int FirstRound = 2931;  // from Monday, 9 March, to Friday, 13 March 2026
inline constexpr std::uint32_t DuelId = servers::EventIdOf(DuelType, FirstRound);
inline constexpr std::uint32_t TrailId = servers::EventIdOf(TrailType, FirstRound);

struct TrailSegment {
  std::vector<std::string> LevelIds;
};
struct TrailBalance {
  std::vector<TrailSegment> Segments;
};
inline std::string FindErrors(const TrailBalance& balance) {
  return balance.Segments.empty() ? "no_segments" : "";
}
inline void CalculateUnsavedFields(TrailBalance&) {}

class EventsScenario : public test::ScenarioTest {
 protected:
  EventsScenario();
  void StartGame();                                      // starts the game and waits for its first window
  void RestartGame(double secondsLater = test::Minute);  // kills the game first
  // Calls `endEvent`. Then restarts the game as if it had been killed just before it deleted the last of the
  // event's packs.
  void RestartAfterKillDuring(const std::function<void()>& endEvent);
  void StartNewSession();                         // puts the game in the background for an hour
  void SetListedEvents(std::string_view events);  // for example {"duel": {"wins": 1}}
  void ServePack(const std::string& path, const std::map<std::string, std::string>& files) const;
  void ServeBalance(const std::string& path, const TrailBalance& balance) const;

  static std::shared_ptr<ContestEvent> Duel(std::uint32_t id = DuelId);
  static std::shared_ptr<ChainEvent> Trail(std::uint32_t id = TrailId);
  std::vector<std::string> TakeReportedStates();  // for example "wait:message"; repeated states are merged
  std::vector<std::string> ListStoredPacks(std::string_view folder = "packages-save") const;
  bool HasMedal() const;

  // Optional functions that edit the server responses.
  std::function<void(MasterConfig&)> _editConfig;
  std::function<void(const std::string& address, engine::ServerResponse&)> _editResponse;
  std::vector<std::string> _cdnHosts{"https://one.example"};
  std::vector<engine::SentRequest> _requests;  // to the live event server and to CDNs
  ChainRules _trailRules{{"Trail"}, "TrailBanner", "TrailData"};

 private:
  engine::ServerResponse Respond(const engine::SentRequest& request);
  MasterConfig CreateEventList() const;
  engine::ServerResponse ServeFile(const std::string& address) const;
  engine::ServerResponse RespondAsBuiltInServers(engine::SentRequest request) const;

  core::TemporaryFolder _serverFolder;
  core::Json _serviceSettings;
};

}  // namespace events::sample

template <>
struct serialization::Record<events::sample::TrailSegment> {
  static constexpr RecordInfo Info{.name = "TrailSegment", .classId = 11};
  static constexpr std::tuple Fields{Field{1, &events::sample::TrailSegment::LevelIds}};
};

template <>
struct serialization::Record<events::sample::TrailBalance> {
  static constexpr RecordInfo Info{.name = "TrailBalance", .classId = 10, .payloadType = 10};
  static constexpr std::tuple Fields{Field{1, &events::sample::TrailBalance::Segments}};
};
