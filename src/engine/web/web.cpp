#include "engine/web/web.h"

#include <curl/curl.h>

#include <algorithm>

#include "base/text.h"
#include "engine/engine.h"
#include "engine/web/transfer.h"

namespace engine {

bool CaseBlindLess::operator()(std::string_view a, std::string_view b) const {
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c; };
  return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(),
                                      [&](char x, char y) { return lower(x) < lower(y); });
}

namespace {
// Why a header cannot be sent; none when it can.
std::optional<std::string> FaultOf(std::string_view name, std::string_view value) {
  constexpr std::string_view marks = "!#$%&'*+-.^_`|~";
  const auto isAllowed = [&](char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
           marks.find(c) != std::string_view::npos;
  };
  if (name.empty()) return "a header without a name";
  if (!std::all_of(name.begin(), name.end(), isAllowed)) return "a header name with impossible characters";
  const auto isControl = [](char c) {
    return (static_cast<unsigned char>(c) < ' ' && c != '\t') || c == '\x7f';
  };
  if (std::any_of(value.begin(), value.end(), isControl)) return "a header value with control characters";
  const std::string lower = base::ToLower(name);
  if (lower == "content-length" || lower == "transfer-encoding")
    return "the transfer says itself how long it is";
  return std::nullopt;
}
}  // namespace

struct Web::Impl {
  explicit Impl(Engine& theEngine) : engine(theEngine) {}

  Engine& engine;
  CURLM* multi = nullptr;  // made with the first request
  std::vector<std::shared_ptr<Transfer>> running;

  void Start(std::shared_ptr<Transfer> transfer);
  void Detach(Transfer& transfer);
  void Begin(Transfer& transfer);
  void MoveOn();
};

class Request final : public WebRequest {
 public:
  Request(std::weak_ptr<Web::Impl> web, Method method, std::string address)
      : _web(std::move(web)), _transfer(std::make_shared<Transfer>(method, std::move(address))) {
    _transfer->request = this;
  }
  ~Request() override { Abort(); }

  std::optional<std::string> SetHeader(std::string name, std::string value) override {
    if (auto fault = FaultOf(name, value)) return fault;
    _transfer->headers.insert_or_assign(std::move(name), std::move(value));
    return std::nullopt;
  }
  const Headers& GetHeaders() const override { return _transfer->headers; }
  void SetBody(base::Bytes body) override { _transfer->body = std::move(body); }
  void SetBodyFile(base::Path file) override { _transfer->bodyFile = std::move(file); }
  void ReceiveToFile(base::Path file) override { _transfer->targetFile = std::move(file); }
  void SetTimeout(int wholeSeconds) override { _transfer->timeout = wholeSeconds; }

  void Start() override {
    if (std::exchange(_isStarted, true)) throw std::logic_error("a request is started once");
    if (const auto web = _web.lock()) web->Start(_transfer);
  }
  void Abort() override {
    if (_transfer->isDone) {
      _transfer->request = nullptr;
      return;
    }
    if (const auto web = _web.lock()) web->Detach(*_transfer);
    _transfer->Drop();
  }

  bool IsDone() const override { return _transfer->isDone; }
  float UploadProgress() const override { return _transfer->UploadProgress(); }
  float DownloadProgress() const override { return _transfer->DownloadProgress(); }
  std::uint64_t ReceivedBytes() const override { return _transfer->ReceivedBytes(); }
  const WebResponse& Response() const override { return _transfer->response; }

 private:
  std::weak_ptr<Web::Impl> _web;
  std::shared_ptr<Transfer> _transfer;
  bool _isStarted = false;
};

Web::Web(Engine& engine) : _impl(std::make_shared<Impl>(engine)) {}

Web::~Web() {
  while (!_impl->running.empty()) {
    const auto transfer = _impl->running.back();
    _impl->Detach(*transfer);
    transfer->Drop();
  }
  if (!_impl->multi) return;
  curl_multi_cleanup(_impl->multi);
  curl_global_cleanup();
}

std::unique_ptr<WebRequest> Web::Make(Method method, std::string address) {
  return std::make_unique<Request>(_impl, method, std::move(address));
}

void Web::Impl::Start(std::shared_ptr<Transfer> transfer) {
  transfer->startFrame = engine.FrameNumber();
  running.push_back(std::move(transfer));
}

void Web::Impl::Detach(Transfer& transfer) {
  if (transfer.Handle()) curl_multi_remove_handle(multi, transfer.Handle());
  std::erase_if(running, [&](const auto& each) { return each.get() == &transfer; });
}

void Web::Impl::Begin(Transfer& transfer) {
  if (transfer.IsLocal()) return transfer.FinishLocally();
  if (!multi) {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi = curl_multi_init();
  }
  if (void* handle = transfer.Begin()) curl_multi_add_handle(multi, handle);
}

// Begins what was started in an earlier frame, and gives a response to whatever has come to its end.
void Web::Impl::MoveOn() {
  const bool isOffline = engine.GetDevice().reachability == Reachability::None;
  for (const auto& transfer : running) {
    const bool hasBegun = transfer->Handle() != nullptr;
    if (transfer->startFrame == engine.FrameNumber()) continue;
    if (isOffline && !transfer->IsLocal()) {
      if (hasBegun) curl_multi_remove_handle(multi, transfer->Handle());
      transfer->Fail("No connection");
    } else if (!hasBegun) {
      Begin(*transfer);
    }
  }
  if (!multi) return;
  int left = 0;
  curl_multi_perform(multi, &left);
  while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    const CURLcode code = message->data.result;
    Transfer* transfer = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    curl_multi_remove_handle(multi, message->easy_handle);
    transfer->Finish(code);
  }
}

void Web::Step() {
  if (_impl->running.empty()) return;
  _impl->MoveOn();

  // All know that they have ended before the first one hears of it.
  auto& running = _impl->running;
  const auto ended = std::stable_partition(running.begin(), running.end(),
                                           [](const auto& transfer) { return !transfer->HasEnded(); });
  const std::vector told(ended, running.end());
  running.erase(ended, running.end());
  for (const auto& transfer : told) transfer->isDone = true;
  for (const auto& transfer : told) {
    if (!transfer->request) continue;
    // A copy: the request may be dropped by what it calls.
    const auto done = transfer->request->Done;
    if (done) Guard("WebRequest.Done", [&] { done(transfer->response); });
  }
}

}  // namespace engine
