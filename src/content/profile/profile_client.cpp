#include "content/profile/profile_client.h"

#include "content/network/http_status.h"

namespace content {

void ProfileClient::FetchAnswer(std::int64_t since,
                                std::function<bool(const ENetworkRequestSucceedResult&)> read,
                                std::function<void()> onNotModified, OnFailure onFailed) {
  engine::Headers headers = _settings.Headers();
  if (since > 0) headers.emplace("x-vard-from", std::to_string(since));
  const auto onAnswer = [=](const ENetworkRequestSucceedResult& answer) {
    if (answer.ResponseCode == NotModifiedStatus) {
      if (onNotModified) onNotModified();
    } else if (!read(answer) && onFailed) {
      onFailed(UndefinedFailure());
    }
  };
  Service.Send({.Url = _settings.Url,
                .Headers = std::move(headers),
                .FailureCloses = _settings.FailedFetchCloses,
                .OnSuccess = onAnswer,
                .OnFailed = onFailed});
}

void ProfileClient::Enqueue(PendingPost post) {
  if (!Service.IsAllowed) return;
  _posts.push_back(std::move(post));
  PostNext();
}

void ProfileClient::PostNext() {
  if (_isPosting || _posts.empty() || !Service.IsAllowed) return;
  PendingPost post = std::move(_posts.front());
  _posts.pop_front();
  _isPosting = true;
  const auto continuePosting = [this](const auto&) {
    _isPosting = false;
    PostNext();
  };
  // Log an exception in the callback instead of passing it on, so that the next posts are still sent.
  const OnAnswer confirm = base::CatchExceptions(std::move(post.onSuccess));
  Service.Send({.Method = engine::Method::Post,
                .Url = _settings.Url,
                .Headers = _settings.Headers(),
                .Body = std::move(post.body),
                .FailureCloses = false,
                .OnSuccess =
                    [confirm, continuePosting](const ENetworkRequestSucceedResult& answer) {
                      confirm(answer);
                      continuePosting(answer);
                    },
                .OnFailed = continuePosting});
}

engine::Routine WhenUserIsKnown(const IApplication& application, std::function<void()> action) {
  while (application.Euid().empty()) co_await engine::RealSeconds(1);
  action();
}

}  // namespace content
