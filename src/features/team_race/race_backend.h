// Sends the levels that the player has won in a team race to the server, and receives the standings.
#pragma once

#include "base/scope.h"
#include "content/network/network.h"
#include "core/scene/tasks.h"
#include "features/team_race/rules/exchange.h"
#include "features/team_race/terms.h"
#include "platform/analytics/handled_exception.h"

namespace team_race {

class TeamRaceEvent;

class TeamRaceEventBackend {
 public:
  explicit TeamRaceEventBackend(TeamRaceEvent& event);

  void Initialize();  // raises DataReceived immediately if there is a saved response
  void Stop();        // called when the event is retired, possibly by a subscriber of the signals

  void RequestData(float timeOutSeconds = TimeOutSeconds);  // does nothing if a request is running
  void RequestTime();

  bool RequestInProgress() const { return _requestInProgress; }
  bool IsLastRequestWasSuccessful() const { return _isLastRequestWasSuccessful; }
  bool IsSilent() const { return !HasResponse() || _savedData.Response.IsSilent; }
  // Returns true if the server no longer knows the event, although it has sent a valid response for it
  // before.
  bool IsUnpublished() const { return HasResponse() && _savedData.IsUnpublished; }
  bool IsHidden() const { return IsSilent() || IsUnpublished(); }
  // The server time of the last valid response since the game was launched, or 0. Don't use the saved server
  // time instead. It can be later than the saved standings, because some requests only update the time.
  std::uint32_t LastResponseTime() const { return _lastResponseTime; }

  base::Signal<> DataReceived;  // after each readable response, even if its content is invalid
  base::Signal<platform::HandledExceptionReason> DataReceiveFailed;
  base::Signal<> ServerTimeUpdated;

 private:
  bool HasResponse() const { return _savedData.Response.EventId != 0; }
  engine::Headers RequestHeaders() const;
  void OnResponse(const content::ENetworkRequestSucceedResult& result);
  void AcceptResponse(std::optional<TeamRaceResponseDataModel> response);
  void RejectResponse(std::string_view error);
  void RemoveSentLevels();
  void OnFailed(platform::HandledExceptionReason reason, std::int64_t responseCode);
  // These functions return true if the response contains the server time.
  bool StoreHeaders(const content::ENetworkRequestSucceedResult& result);
  bool StoreServerTime(const content::ENetworkRequestSucceedResult& result);
  void DelayNextRequest(DelayRange range);
  void WaitForNextRequest();
  engine::Routine RequestDataAfter(std::uint32_t seconds);
  engine::Routine WatchReachability();

  TeamRaceEvent& _event;
  TeamRaceEventBackendMetaData& _savedData;
  CompletedLevels _levelsInRequest;
  RetryDelays _retries;
  std::uint32_t _lastResponseTime = 0;
  bool _requestInProgress = false;
  bool _isLastRequestWasSuccessful = false;
  content::ENetwork::Id _dataRequest = 0;
  content::ENetwork::Id _timeRequest = 0;
  engine::RoutineHandle _nextRequest;
  engine::RoutineHandle _reachabilityWatch;
  core::Tasks _tasks;
  base::Scope _scope;
};

}  // namespace team_race
