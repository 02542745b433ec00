#include "engine/web/web.h"

#include <algorithm>
#include <array>
#include <deque>

#include "base/text.h"
#include "engine/engine.h"
#include "engine/web/in_process_transport.h"

namespace engine {

bool CaseBlindLess::operator()(std::string_view a, std::string_view b) const {
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 'a' - 'A') : c; };
  return std::lexicographical_compare(a.begin(), a.end(), b.begin(), b.end(),
                                      [&](char x, char y) { return lower(x) < lower(y); });
}

std::string HeaderOf(const Headers& headers, std::string_view name) {
  const auto header = headers.find(name);
  return header == headers.end() ? std::string() : header->second;
}

const char* MethodName(Method method) {
  constexpr std::array Names{"GET", "POST", "PUT", "DELETE", "HEAD"};
  return Names.at(static_cast<std::size_t>(method));
}

namespace {
constexpr std::size_t MostSentRequests = 1000;
constexpr std::size_t LargestSentBody = 16 << 10;

// Why a header cannot be sent; none when it can.
std::optional<std::string> FaultOf(std::string_view name, std::string_view value) {
  if (name.empty()) return "a header without a name";
  if (!std::ranges::all_of(name, IsTokenCharacter)) return "a header name with impossible characters";
  const auto isControl = [](char c) {
    return (static_cast<unsigned char>(c) < ' ' && c != '\t') || c == '\x7f';
  };
  if (std::ranges::any_of(value, isControl)) return "a header value with control characters";
  const std::string lower = base::ToLower(name);
  if (lower == "content-length" || lower == "transfer-encoding")
    return "the transfer says itself how long it is";
  return std::nullopt;
}

bool IsWebAddress(std::string_view address) {
  const std::string start = base::ToLower(address.substr(0, 8));
  return start.starts_with("http://") || start.starts_with("https://");
}

// A file of this machine has no server, but is read as if it had one.
Reply ReadLocalFile(const SentRequest& request) {
  std::string_view path = request.address;
  if (path.starts_with("file://")) path.remove_prefix(7);
  while (path.starts_with("//")) path.remove_prefix(1);
  if (!path.starts_with('/')) return {.end = Reply::End::Refused, .delay = 0};
  return {.file = path, .delay = 0};
}

// A transfer with those who care about it.
struct Errand {
  Errand(const Engine& engine, Method method, std::string address)
      : transfer(engine, method, std::move(address)) {}

  Transfer transfer;
  WebRequest* request = nullptr;  // none once nobody wants to hear of it
  Transport* carrier = nullptr;   // from its beginning on
  std::shared_ptr<SentRequest> sent;
  std::uint32_t startFrame = 0;
  bool isDone = false;  // and everybody may know
};
}  // namespace

bool IsTokenCharacter(char c) {
  return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
         std::string_view("!#$%&'*+-.^_`|~").find(c) != std::string_view::npos;
}

struct Web::Impl {
  explicit Impl(Engine& theEngine) : engine(theEngine) {}

  Engine& engine;
  std::unique_ptr<Transport> transport = MakeCurlTransport(engine);
  InProcessTransport localFiles{engine, ReadLocalFile};
  std::vector<std::shared_ptr<Errand>> running;
  bool keepsSent = false;
  std::deque<std::shared_ptr<SentRequest>> sent;

  void Begin(Errand& errand);
  void Drop(Errand& errand);
  void FailOnTheWire(const std::string& reason);
};

class Request final : public WebRequest {
 public:
  Request(const std::shared_ptr<Web::Impl>& web, Method method, std::string address)
      : _web(web), _errand(std::make_shared<Errand>(web->engine, method, std::move(address))) {
    _errand->request = this;
  }
  ~Request() override { Abort(); }

  std::optional<std::string> SetHeader(std::string name, std::string value) override {
    if (auto fault = FaultOf(name, value)) return fault;
    _transfer.headers.insert_or_assign(std::move(name), std::move(value));
    return std::nullopt;
  }
  const Headers& GetHeaders() const override { return _transfer.headers; }
  void SetBody(base::Bytes body) override { _transfer.body = std::move(body); }
  void SetBodyFile(base::Path file) override { _transfer.body = base::ReadFile(file); }
  void ReceiveToFile(base::Path file) override { _transfer.targetFile = std::move(file); }
  void SetTimeout(int wholeSeconds) override { _transfer.timeout = wholeSeconds; }
  void SetSizeLimit(std::uint64_t bytes) override { _transfer.sizeLimit = bytes; }
  void AllowLocalFile() override { _transfer.allowsLocalFile = true; }

  void Start() override {
    if (std::exchange(_isStarted, true)) throw std::logic_error("a request is started once");
    const auto web = _web.lock();
    if (!web) return;
    _errand->startFrame = web->engine.FrameNumber();
    web->running.push_back(_errand);
  }
  void Abort() override {
    _errand->request = nullptr;
    if (const auto web = _web.lock()) web->Drop(*_errand);
  }

  bool IsDone() const override { return _errand->isDone; }
  float UploadProgress() const override { return IsDone() ? 1 : _transfer.UploadProgress(); }
  float DownloadProgress() const override { return IsDone() ? 1 : _transfer.DownloadProgress(); }
  std::uint64_t ReceivedBytes() const override { return _transfer.ReceivedBytes(); }
  const WebResponse& Response() const override { return _transfer.response; }
  base::Bytes TakeBody() override { return std::exchange(_transfer.response.body, {}); }

 private:
  std::weak_ptr<Web::Impl> _web;
  std::shared_ptr<Errand> _errand;
  Transfer& _transfer = _errand->transfer;
  bool _isStarted = false;
};

Web::Web(Engine& engine) : _impl(std::make_shared<Impl>(engine)) {}

Web::~Web() {
  for (const auto& errand : std::vector(_impl->running)) _impl->Drop(*errand);
}

std::unique_ptr<WebRequest> Web::Make(Method method, std::string address) {
  return std::make_unique<Request>(_impl, method, std::move(address));
}

void Web::SetTransport(std::unique_ptr<Transport> transport) {
  _impl->FailOnTheWire("The connection has changed");
  _impl->transport = std::move(transport);
}

Transport& Web::GetTransport() const {
  return *_impl->transport;
}

void Web::KeepSentRequests() {
  _impl->keepsSent = true;
}

std::vector<SentRequest> Web::TakeSentRequests() {
  std::vector<SentRequest> requests;
  for (const auto& each : std::exchange(_impl->sent, {})) requests.push_back(*each);
  return requests;
}

void Web::Impl::Begin(Errand& errand) {
  Transfer& transfer = errand.transfer;
  const bool isLocal = !IsWebAddress(transfer.address);
  if (isLocal && !transfer.allowsLocalFile) return transfer.Fail("Unsupported protocol");
  if (!isLocal && engine.GetDevice().reachability == Reachability::None)
    return transfer.Fail("No connection");
  if (!transfer.Begin()) return;
  errand.carrier = isLocal ? &localFiles : transport.get();
  errand.carrier->Begin(transfer);
  if (isLocal || !keepsSent) return;

  errand.sent =
      std::make_shared<SentRequest>(SentRequest{transfer.method, transfer.address, transfer.headers});
  if (transfer.BodySize() <= LargestSentBody) errand.sent->body = *transfer.body;
  if (sent.size() == MostSentRequests) sent.pop_front();
  sent.push_back(errand.sent);
}

void Web::Impl::Drop(Errand& errand) {
  if (errand.transfer.IsOnTheWire()) errand.carrier->Forget(errand.transfer);
  errand.transfer.Drop();
  std::erase_if(running, [&](const auto& each) { return each.get() == &errand; });
}

void Web::Impl::FailOnTheWire(const std::string& reason) {
  for (const auto& errand : running) {
    if (errand->carrier != transport.get() || !errand->transfer.IsOnTheWire()) continue;
    transport->Forget(errand->transfer);
    errand->transfer.Fail(reason);
  }
}

void Web::Step() {
  auto& running = _impl->running;
  if (running.empty()) return;
  if (_impl->engine.GetDevice().reachability == Reachability::None) _impl->FailOnTheWire("No connection");
  for (const auto& errand : running)
    if (!errand->carrier && errand->startFrame != _impl->engine.FrameNumber()) _impl->Begin(*errand);
  _impl->transport->Step();
  _impl->localFiles.Step();

  // All know that they have ended before the first one hears of it.
  std::vector<std::shared_ptr<Errand>> ended;
  for (const auto& errand : running) {
    if (errand->sent) errand->sent->status = errand->transfer.response.status;
    errand->isDone = errand->transfer.HasEnded();
    if (errand->isDone) ended.push_back(errand);
  }
  std::erase_if(running, [](const auto& errand) { return errand->isDone; });
  for (const auto& errand : ended) {
    if (!errand->request) continue;
    // A copy: the request may be dropped by what it calls.
    const auto done = errand->request->Done;
    if (done) Guard("WebRequest.Done", [&] { done(errand->transfer.response); });
  }
}

}  // namespace engine
