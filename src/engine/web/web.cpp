/*
 * Runs web requests in steps, one per frame. Start puts the state of a request into a shared list,
 * and a later Step hands its transfer to a transport, advances both transports, and collects the
 * ended transfers before it calls their Done callbacks. Addresses other than http and https go to
 * an in-process transport that reads local files, if the request allows it. A request and the list
 * share ownership of the state, but the request refers to the Web only weakly, so either can be
 * destroyed first.
 */
#include "engine/web/web.h"

#include <algorithm>
#include <array>
#include <deque>

#include "base/text.h"
#include "engine/engine.h"
#include "engine/web/in_process_transport.h"

namespace engine {

// Folds only A to Z, independent of the locale, so "Content-Type" and "content-type" are the same
// key. Bytes outside ASCII are compared unchanged.
bool CaseInsensitiveLess::operator()(std::string_view a, std::string_view b) const {
  const auto toLower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c; };
  return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(),
                                      [&](char x, char y) { return toLower(x) < toLower(y); });
}

// A header that is present but has an empty value gives the same result as a missing one.
std::string GetHeaderValue(const Headers& headers, std::string_view name) {
  const auto entry = headers.find(name);
  return entry == headers.end() ? std::string() : entry->second;
}

const char* MethodName(Method method) {
  // The order must match the enum, whose value is the index: Method::Delete is 3 and gives
  // "DELETE". For a value without a name, `at` throws std::out_of_range.
  constexpr std::array Names{"GET", "POST", "PUT", "DELETE", "HEAD"};
  return Names.at(static_cast<std::size_t>(method));
}

namespace {
constexpr std::size_t MaxSentRequests = 1000;
// 16 << 10 is 16,384 bytes. With 1000 recorded requests, the bodies take up at most about 16 MB.
constexpr std::size_t MaxRecordedBodySize = 16 << 10;

// Returns why a header can't be sent, or std::nullopt if it can.
std::optional<std::string> FindHeaderError(std::string_view name, std::string_view value) {
  // Needs its own check, because all_of is true for an empty range.
  if (name.empty()) return "the header name is empty";
  if (!std::ranges::all_of(name, IsTokenCharacter)) return "the header name contains invalid characters";
  // Without the cast, bytes from 0x80 on would be negative where char is signed, and UTF-8 text
  // would be rejected. Refusing CR and LF keeps a value from adding header lines of its own.
  const auto isControlCharacter = [](char c) {
    return (static_cast<unsigned char>(c) < ' ' && c != '\t') || c == '\x7f';
  };
  if (std::ranges::any_of(value, isControlCharacter)) return "the header value contains control characters";
  const std::string lowerName = base::ToLower(name);
  if (lowerName == "content-length" || lowerName == "transfer-encoding")
    return "this header is set automatically";
  return std::nullopt;
}

bool IsWebAddress(std::string_view address) {
  const std::string start = base::ToLower(address.substr(0, 8));
  return start.starts_with("http://") || start.starts_with("https://");
}

// Returns the content of a local file, as if a server had sent it.
ServerResponse ReadLocalFile(const SentRequest& request) {
  std::string_view path = request.address;
  if (path.starts_with("file://")) path.remove_prefix(7);
  while (path.starts_with("//")) path.remove_prefix(1);
  if (!path.starts_with('/')) return {.end = ServerResponse::Ending::Refused, .delay = 0};
  return {.file = path, .delay = 0};
}
}  // namespace

bool IsTokenCharacter(char c) {
  return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
         std::string_view("!#$%&'*+-.^_`|~").find(c) != std::string_view::npos;
}

// A transfer and the request that it belongs to.
struct WebRequest::State {
  State(const Engine& engine, Method method, std::string address)
      : transfer(engine, method, std::move(address)) {}

  Transfer transfer;
  // Set by the constructor of WebRequest and cleared by Abort, which its destructor also calls, so
  // it never points to a destroyed request.
  WebRequest* request = nullptr;                 // null after the request was aborted
  // Not owned. It is used only while the transfer is running, because SetTransport may destroy the
  // transport afterwards.
  Transport* usedTransport = nullptr;            // null until the transfer begins
  // Shared with the list of recorded requests, so that the status can be filled in once it is
  // known.
  std::shared_ptr<SentRequest> recordedRequest;  // null unless requests are recorded
  std::uint32_t startFrame = 0;
  bool isDone = false;  // the transfer has ended, and the owner of the request can see this
};

struct Web::Impl {
  explicit Impl(Engine& owner) : engine(owner) {}

  Engine& engine;
  std::unique_ptr<Transport> transport = MakeCurlTransport(engine);
  InProcessTransport localFiles{engine, ReadLocalFile};
  // Holds requests from Start until they end or are aborted, including those that no transport has
  // seen yet.
  std::vector<std::shared_ptr<WebRequest::State>> running;
  bool recordsRequests = false;
  std::deque<std::shared_ptr<SentRequest>> recordedRequests;

  void BeginNewTransfers();
  void Begin(WebRequest::State& state);
  void Record(WebRequest::State& state);
  void End(WebRequest::State& state);
  void FailRunningTransfers(const std::string& reason);
  std::vector<std::shared_ptr<WebRequest::State>> UpdateAndRemoveEndedRequests();
};

Web::Web(Engine& engine) : _impl(std::make_shared<Impl>(engine)) {}

Web::~Web() {
  // Loops over a copy, because End removes the state from `running`. Done isn't called for these
  // requests.
  for (const auto& state : std::vector(_impl->running)) _impl->End(*state);
}

std::unique_ptr<WebRequest> Web::Make(Method method, std::string address) {
  // The constructor is private, so std::make_unique couldn't call it.
  return std::unique_ptr<WebRequest>(new WebRequest(_impl, method, std::move(address)));
}

void Web::SetTransport(std::unique_ptr<Transport> transport) {
  // Must come before the replacement: the old transport has to exist to forget its transfers, and
  // they are found by comparing with it. Requests that haven't begun yet will use the new
  // transport.
  _impl->FailRunningTransfers("The connection has changed");
  _impl->transport = std::move(transport);
}

Transport& Web::GetTransport() const {
  return *_impl->transport;
}

void Web::KeepSentRequests() {
  _impl->recordsRequests = true;
}

std::vector<SentRequest> Web::TakeSentRequests() {
  std::vector<SentRequest> requests;
  // Returns copies, because a running request may still update its record. A copy keeps the status
  // it had at this moment.
  for (const auto& request : std::exchange(_impl->recordedRequests, {})) requests.push_back(*request);
  return requests;
}

void Web::Impl::BeginNewTransfers() {
  for (const auto& state : running) {
    const bool isNew = !state->usedTransport;
    // A request started in frame 10 is skipped in that frame and begins in frame 11 at the
    // earliest.
    if (isNew && state->startFrame != engine.FrameNumber()) Begin(*state);
  }
}

void Web::Impl::Begin(WebRequest::State& state) {
  Transfer& transfer = state.transfer;
  const bool isLocal = !IsWebAddress(transfer.address);
  // Local files are checked first and don't need a connection, so they also work offline. A
  // transfer that fails in one of these checks stays in `running`, and the same Step collects it.
  if (isLocal && !transfer.allowsLocalFile) return transfer.Fail("Unsupported protocol");
  if (!isLocal && engine.GetDevice().reachability == Reachability::None)
    return transfer.Fail("No connection");
  if (!transfer.Begin()) return;
  state.usedTransport = isLocal ? &localFiles : transport.get();
  state.usedTransport->Begin(transfer);
  // Reached only after the transfer was handed to a transport, so local files and requests that
  // failed the checks above aren't recorded.
  if (!isLocal && recordsRequests) Record(state);
}

// Keeps a copy of the request for TakeSentRequests.
void Web::Impl::Record(WebRequest::State& state) {
  const Transfer& transfer = state.transfer;
  state.recordedRequest =
      std::make_shared<SentRequest>(SentRequest{transfer.method, transfer.address, transfer.headers});
  if (transfer.BodySize() <= MaxRecordedBodySize) state.recordedRequest->body = *transfer.body;
  // The 1001st record pushes out the oldest. If that request is still running, its state keeps the
  // record alive.
  if (recordedRequests.size() == MaxSentRequests) recordedRequests.pop_front();
  recordedRequests.push_back(state.recordedRequest);
}

void Web::Impl::End(WebRequest::State& state) {
  // The transport must let go of the transfer before it is ended. Requests that haven't begun or
  // have already ended skip this.
  if (state.transfer.IsTransferring()) state.usedTransport->Forget(state.transfer);
  state.transfer.End();
  std::erase_if(running, [&](const auto& runningRequest) { return runningRequest.get() == &state; });
}

void Web::Impl::FailRunningTransfers(const std::string& reason) {
  for (const auto& state : running) {
    // Skips local files, which don't depend on the connection, and requests that haven't begun,
    // whose usedTransport is null.
    if (state->usedTransport != transport.get() || !state->transfer.IsTransferring()) continue;
    // Forget comes first, so that the transport no longer handles a transfer that has failed. The
    // state stays in the list until Step collects it and calls Done.
    transport->Forget(state->transfer);
    state->transfer.Fail(reason);
  }
}

// Updates the state of all running requests. Removes those that have ended, and returns them.
std::vector<std::shared_ptr<WebRequest::State>> Web::Impl::UpdateAndRemoveEndedRequests() {
  std::vector<std::shared_ptr<WebRequest::State>> ended;
  for (const auto& state : running) {
    if (state->recordedRequest) state->recordedRequest->status = state->transfer.response.status;
    // Must come before HasEnded, so that a request whose file has just been completed ends in this
    // frame.
    state->transfer.FinishIfFileIsWritten();
    state->isDone = state->transfer.HasEnded();
    if (state->isDone) ended.push_back(state);
  }
  std::erase_if(running, [](const auto& state) { return state->isDone; });
  return ended;
}

void Web::Step() {
  if (_impl->running.empty()) return;
  // Handles transfers that are already under way. New ones fail in Begin for the same reason.
  if (_impl->engine.GetDevice().reachability == Reachability::None)
    _impl->FailRunningTransfers("No connection");
  _impl->BeginNewTransfers();
  _impl->transport->Step();
  _impl->localFiles.Step();

  // Mark all ended requests before calling the first callback. This way, each callback sees the final state
  // of the other requests.
  const auto endedRequests = _impl->UpdateAndRemoveEndedRequests();
  for (const auto& state : endedRequests) {
    // An earlier callback in this loop may have aborted or destroyed this request. `endedRequests`
    // still owns the state, so the response remains valid even if its own callback destroys the
    // request.
    if (!state->request) continue;
    // Copy the callback, because it may destroy the request.
    const auto done = state->request->Done;
    if (done) RunSafely("WebRequest.Done", [&] { done(state->transfer.response); });
  }
}

// --- WebRequest

WebRequest::WebRequest(const std::shared_ptr<Web::Impl>& web, Method method, std::string address)
    : _web(web), _state(std::make_shared<State>(web->engine, method, std::move(address))) {
  _state->request = this;
}

WebRequest::~WebRequest() {
  Abort();
}

std::optional<std::string> WebRequest::SetHeader(std::string name, std::string value) {
  if (auto error = FindHeaderError(name, value)) return error;
  // If the name exists in another case, only the value is replaced: setting "accept" after
  // "Accept" keeps the old spelling. A rejected header leaves the map unchanged.
  _state->transfer.headers.insert_or_assign(std::move(name), std::move(value));
  return std::nullopt;
}
const Headers& WebRequest::GetHeaders() const {
  return _state->transfer.headers;
}
void WebRequest::SetBody(base::Bytes body) {
  _state->transfer.body = std::move(body);
}
void WebRequest::SetBodyFile(base::Path file) {
  _state->transfer.body = base::ReadFile(file);
}
void WebRequest::ReceiveToFile(base::Path file) {
  _state->transfer.targetFile = std::move(file);
}
void WebRequest::SetTimeout(int wholeSeconds) {
  _state->transfer.timeout = wholeSeconds;
}
void WebRequest::SetSizeLimit(std::uint64_t bytes) {
  _state->transfer.sizeLimit = bytes;
}
void WebRequest::AllowLocalFile() {
  _state->transfer.allowsLocalFile = true;
}

void WebRequest::Start() {
  if (_isStarted) throw std::logic_error("a request can be started only once");
  _isStarted = true;
  const auto web = _web.lock();
  // If the Web is already gone, the request never runs, and Done isn't called.
  if (!web) return;
  _state->startFrame = web->engine.FrameNumber();
  web->running.push_back(_state);
}

void WebRequest::Abort() {
  // Clearing the pointer keeps Step from calling Done, even if the request has already been
  // collected in this frame. IsDone stays false for a request that is aborted before it has ended.
  _state->request = nullptr;
  if (const auto web = _web.lock()) web->End(*_state);
}

bool WebRequest::IsDone() const {
  return _state->isDone;
}
float WebRequest::UploadProgress() const {
  // Failed requests also count as 1 once they have ended.
  return IsDone() ? 1 : _state->transfer.UploadProgress();
}
float WebRequest::DownloadProgress() const {
  return IsDone() ? 1 : _state->transfer.DownloadProgress();
}
std::uint64_t WebRequest::ReceivedBytes() const {
  return _state->transfer.ReceivedBytes();
}
const WebResponse& WebRequest::Response() const {
  return _state->transfer.response;
}
base::Bytes WebRequest::TakeBody() {
  // Inside Done, the `response` argument is the same object, so its body is empty after this call.
  // A second call returns nothing.
  return std::exchange(_state->transfer.response.body, {});
}

}  // namespace engine
