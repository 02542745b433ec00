/*
 * Fetches items directly, but sends posts one after another through a queue. Each finished post,
 * whether confirmed or failed, starts the next one.
 */
#include "content/profile/profile_client.h"

#include "content/network/http_values.h"

namespace content {

void ProfileClient::FetchItems(std::int64_t sinceTimestamp,
                               std::function<bool(const ENetworkRequestSucceedResult&)> parseItems,
                               std::function<void()> onNotModified, OnFailure onFailed) {
  engine::Headers headers = _settings.Headers();
  // Without this header, the server is asked for all items.
  if (sinceTimestamp > 0) headers.emplace("x-vard-from", std::to_string(sinceTimestamp));
  const auto onResponse = [=](const ENetworkRequestSucceedResult& response) {
    if (response.ResponseCode == NotModifiedStatus) {
      if (onNotModified) onNotModified();
    } else if (!parseItems(response) && onFailed) {
      // The response did arrive, but its body was unusable, so the caller gets a failure without a
      // status.
      onFailed(MakeUndefinedFailure());
    }
  };
  Service.Send({.Url = _settings.Url,
                .Headers = std::move(headers),
                .StopsAfterServerError = _settings.StopsAfterFailedFetch,
                .OnSuccess = onResponse,
                .OnFailed = onFailed});
}

void ProfileClient::Enqueue(PendingPost post) {
  // Once the service is switched off, new posts are dropped and their callbacks aren't called.
  if (!Service.IsAvailable()) return;
  _posts.push_back(std::move(post));
  PostNext();
}

void ProfileClient::PostNext() {
  if (_isPosting || _posts.empty() || !Service.IsAvailable()) return;
  PendingPost post = std::move(_posts.front());
  _posts.pop_front();
  // Must be set before Send(), which may call the callbacks before it returns. Setting it
  // afterwards could leave it true with no post under way, and the queue would stand still.
  _isPosting = true;
  const auto continuePosting = [this](const auto&) {
    _isPosting = false;
    PostNext();
  };
  // If the callback throws an exception, log it and still send the next items.
  const OnResponse onConfirmed = base::CatchExceptions(std::move(post.onSuccess));
  // The confirmation is handled before the next post goes out, so callbacks run in the order of
  // the posts.
  const auto confirmAndContinue = [onConfirmed,
                                   continuePosting](const ENetworkRequestSucceedResult& response) {
    onConfirmed(response);
    continuePosting(response);
  };
  Service.Send({.Method = engine::Method::Post,
                .Url = _settings.Url,
                .Headers = _settings.Headers(),
                .Body = std::move(post.body),
                .StopsAfterServerError = false,
                .OnSuccess = confirmAndContinue,
                .OnFailed = continuePosting});
}

// Checks the id once per second. The application is held by reference, so it must outlive the
// routine.
engine::Routine CallWhenUserIsKnown(const IApplication& application, std::function<void()> action) {
  while (application.Euid().empty()) co_await engine::RealSeconds(1);
  action();
}

}  // namespace content
