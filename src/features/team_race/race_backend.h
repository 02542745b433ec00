// One race's client of its server. It sends the levels that were won until the server has taken them, stores
// the standings and the server's time, and asks again when the server says so.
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

  void Initialize();  // a stored answer is told as DataReceived, inside
  void Stop();        // for good; may be called by any listener

  void RequestData(float timeOutSeconds = TimeOutSeconds);  // nothing while one is under way
  void RequestTime();

  bool RequestInProgress() const { return _requestInProgress; }
  bool IsLastRequestWasSuccessful() const { return _isLastRequestWasSuccessful; }
  bool IsSilent() const { return !HasResponse() || _stored.Response.IsSilent; }
  bool IsUnpublished() const { return HasResponse() && _stored.IsUnpublished; }  // until it is known again
  bool IsHidden() const { return IsSilent() || IsUnpublished(); }
  // The server's time at its last valid answer in this run of the game, or 0. The stored time may be later
  // than the stored standings, for the clock is also asked alone.
  std::uint32_t AnsweredAt() const { return _answeredAt; }

  base::Signal<> DataReceived;  // after every answer that could be read, valid or not
  base::Signal<platform::HandledExceptionReason> DataReceiveFailed;
  base::Signal<> ServerTimeUpdated;

 private:
  bool HasResponse() const { return _stored.Response.EventId != 0; }
  engine::Headers RequestHeaders() const;
  void OnAnswer(const content::ENetworkRequestSucceedResult& answer);
  void ForgetSentLevels();
  void OnFailed(platform::HandledExceptionReason reason, std::int64_t responseCode);
  bool StoreServerTime(const content::ENetworkRequestSucceedResult& answer);
  void DelayNextRequest(DelayRange range);
  void WaitForNextRequest();
  engine::Routine RequestAfter(std::uint32_t seconds);
  engine::Routine WatchReachability();

  TeamRaceEvent& _event;
  TeamRaceEventBackendMetaData& _stored;
  CompletedLevels _levelsInRequest;
  RetryDelays _retries;
  std::uint32_t _answeredAt = 0;
  bool _requestInProgress = false;
  bool _isLastRequestWasSuccessful = false;
  bool _isStopped = false;
  content::ENetwork::Id _dataRequest = 0;
  content::ENetwork::Id _timeRequest = 0;
  engine::RoutineHandle _nextRequest;
  engine::RoutineHandle _reachabilityWatch;
  core::Tasks _tasks;
  base::Scope _scope;
};

}  // namespace team_race
