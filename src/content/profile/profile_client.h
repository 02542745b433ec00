// One kind of belongings at the user-profile service, such as awards or avatars: fetched once a start, and
// reported as they are earned, one post at a time.
//
//   _tasks.Start(WhenUserIsKnown(application, [this] {
//     _profile.Fetch<Owned>(storedTimestamp, [this](const Owned& owned) { Merge(owned); },
//                           onNotModified, onFailed);
//   }));
//   _profile.Post(Claims{…}, [this](const Claims& confirmed) { … });
//
// The owner stores an answer's time stamp with or after the merged record: what is older never comes again.
#pragma once

#include <deque>

#include "content/application.h"
#include "content/profile/gated_service.h"
#include "engine/motion/routine.h"
#include "serialization/serializer.h"

namespace content {

// None for an empty body, and for one that is no such record.
template <class Record>
std::optional<Record> ReadRecord(const ENetworkRequestSucceedResult& answer) {
  return answer.Body().empty() ? std::nullopt : serialization::TryDeserialize<Record>(answer.Body());
}

class ProfileClient {
 public:
  struct Settings {
    std::string Url;
    std::function<engine::Headers()> Headers;  // asked for every request
    float TimeOutSeconds = GatedService::TimeOut;
    bool FailedFetchCloses = true;  // a failed post never closes the gate
  };
  ProfileClient(ENetwork& network, Settings settings)
      : Service(network, settings.TimeOutSeconds), _settings(std::move(settings)) {}

  // What has changed since the time stamp of an earlier answer; everything for 0. The last two may be empty.
  template <class Owned>
  void Fetch(std::int64_t since, std::function<void(const Owned&)> onSuccess,
             std::function<void()> onNotModified, OnFailure onFailed) {
    const auto read = [onSuccess = std::move(onSuccess)](const ENetworkRequestSucceedResult& answer) {
      const auto owned = ReadRecord<Owned>(answer);
      if (owned) onSuccess(*owned);
      return owned.has_value();
    };
    FetchAnswer(since, read, std::move(onNotModified), std::move(onFailed));
  }

  // A post that fails, or meets a closed gate, is dropped: its claims stay marked until they are confirmed.
  template <class Claims>
  void Post(const Claims& claims, std::type_identity_t<std::function<void(const Claims&)>> onConfirmed) {
    Enqueue({serialization::Serialize(claims).value(),
             [onConfirmed = std::move(onConfirmed)](const ENetworkRequestSucceedResult& answer) {
               const auto confirmed = ReadRecord<Claims>(answer);
               if (confirmed && onConfirmed) onConfirmed(*confirmed);
             }});
  }

  GatedService Service;  // also for the owner's other requests to the profile

 private:
  struct Waiting {
    base::Bytes body;
    OnAnswer onSuccess;
  };

  void FetchAnswer(std::int64_t since, std::function<bool(const ENetworkRequestSucceedResult&)> read,
                   std::function<void()> onNotModified, OnFailure onFailed);
  void Enqueue(Waiting post);
  void PostNext();

  Settings _settings;
  std::deque<Waiting> _posts;
  bool _isPosting = false;
};

// Looks every second, for as long as it takes.
engine::Routine WhenUserIsKnown(const IApplication& application, std::function<void()> action);

}  // namespace content
