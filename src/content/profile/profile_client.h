// Synchronises the player's collected items, such as awards or avatars, with a server. Items are requested on
// every launch, and sent when the player has earned them.
//
//   _tasks.Start(CallWhenUserIsKnown(application, [this] {
//     _profile.Fetch<Owned>(storedTimestamp, [this](const Owned& owned) { Merge(owned); },
//                           onNotModified, onFailed);
//   }));
//   _profile.Post(Claims{…}, [this](const Claims& confirmed) { … });
//
// Store the merged record first, and then the timestamp of the response. The server only sends items that are
// newer than this timestamp. If the game were closed after storing only the timestamp, the new items would be
// lost.
#pragma once

#include <deque>

#include "content/application.h"
#include "content/profile/service_client.h"
#include "engine/motion/routine.h"
#include "serialization/serializer.h"

namespace content {

// Returns std::nullopt if the body is empty or doesn't contain a valid Record.
template <class Record>
std::optional<Record> ReadRecord(const ENetworkRequestSucceedResult& response) {
  return response.Body().empty() ? std::nullopt : serialization::TryDeserialize<Record>(response.Body());
}

class ProfileClient {
 public:
  struct Settings {
    std::string Url;
    std::function<engine::Headers()> Headers;  // called for each request
    float TimeOutSeconds = ServiceClient::TimeOut;
    // If true, a fetch that fails with a status from 500 to 599 switches the service off until the next
    // launch.
    bool StopsAfterFailedFetch = true;
  };
  ProfileClient(ENetwork& network, Settings settings)
      : Service(network, settings.TimeOutSeconds), _settings(std::move(settings)) {}

  // Requests the items that have changed since `sinceTimestamp`, which is the timestamp of an earlier
  // response. If it is 0, requests all items. The last two callbacks are optional.
  template <class Owned>
  void Fetch(std::int64_t sinceTimestamp, std::function<void(const Owned&)> onSuccess,
             std::function<void()> onNotModified, OnFailure onFailed) {
    const auto parseItems = [onSuccess = std::move(onSuccess)](const ENetworkRequestSucceedResult& response) {
      const auto owned = ReadRecord<Owned>(response);
      if (owned) onSuccess(*owned);
      return owned.has_value();
    };
    FetchItems(sinceTimestamp, parseItems, std::move(onNotModified), std::move(onFailed));
  }

  // Sends new items to the server. If this fails, they aren't sent again, so the caller must post all
  // unconfirmed items again later.
  template <class Claims>
  void Post(const Claims& claims, std::type_identity_t<std::function<void(const Claims&)>> onConfirmed) {
    Enqueue({serialization::Serialize(claims).value(),
             [onConfirmed = std::move(onConfirmed)](const ENetworkRequestSucceedResult& response) {
               const auto confirmed = ReadRecord<Claims>(response);
               if (confirmed && onConfirmed) onConfirmed(*confirmed);
             }});
  }

  ServiceClient Service;  // also available for other requests to the profile

 private:
  struct PendingPost {
    base::Bytes body;
    OnResponse onSuccess;
  };

  void FetchItems(std::int64_t sinceTimestamp,
                  std::function<bool(const ENetworkRequestSucceedResult&)> parseItems,
                  std::function<void()> onNotModified, OnFailure onFailed);
  void Enqueue(PendingPost post);
  void PostNext();

  Settings _settings;
  std::deque<PendingPost> _posts;
  bool _isPosting = false;
};

// Calls `action` as soon as the player's id is known.
engine::Routine CallWhenUserIsKnown(const IApplication& application, std::function<void()> action);

}  // namespace content
