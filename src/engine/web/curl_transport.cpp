// Sends real HTTP requests with libcurl, several at a time.
#include <netdb.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <list>

#include "base/text.h"
#include "engine/engine.h"
#include "engine/web/curl_library.h"
#include "engine/web/transfer.h"
#include "engine/web/transport.h"

namespace engine {

namespace {
constexpr long MaxRedirects = 10;
constexpr int FrameMilliseconds = 16;

// Returns the hosts to which libcurl connects directly instead of through a proxy. They include this
// computer, because a proxy would interpret "localhost" as its own machine. Setting this list makes libcurl
// ignore the environment variable `no_proxy`, so the hosts in that variable are added here. If `no_proxy` is
// "*" (all hosts), returns only "*", because it isn't valid in a longer list.
std::string HostsWithoutProxy() {
  const std::string localHosts = "localhost,127.0.0.1,::1";
  for (const char* variableName : {"no_proxy", "NO_PROXY"}) {
    const char* userList = std::getenv(variableName);
    if (!userList || userList[0] == '\0') continue;
    return userList == std::string_view("*") ? userList : localHosts + "," + userList;
  }
  return localHosts;
}

// A transfer and its libcurl handle.
class CurlCall {
 public:
  CurlCall(CURLM* multi, Transfer& assignedTransfer) : transfer(assignedTransfer), _multi(multi) {
    Set(CURLOPT_URL, transfer.address.c_str());
    Set(CURLOPT_HTTP_VERSION, static_cast<long>(CURL_HTTP_VERSION_1_1));
    Set(CURLOPT_PROTOCOLS_STR, "http,https");
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, MaxRedirects);
    Set(CURLOPT_TIMEOUT, static_cast<long>(std::max(transfer.timeout, 0)));
    Set(CURLOPT_HTTP_CONTENT_DECODING, 0L);  // the callers unpack the body themselves
    Set(CURLOPT_NOPROXY, HostsWithoutProxy().c_str());
    Set(CURLOPT_HEADERFUNCTION, &OnHeader);
    Set(CURLOPT_WRITEFUNCTION, &OnReceived);
    Set(CURLOPT_READFUNCTION, &OnBodyRequested);
    Set(CURLOPT_SEEKFUNCTION, &OnRewind);
    for (const auto data : {CURLOPT_HEADERDATA, CURLOPT_WRITEDATA, CURLOPT_READDATA, CURLOPT_SEEKDATA})
      Set(data, this);
    SetMethod();
    SetHeaders();
    Curl().multi_add_handle(_multi, handle);
  }
  ~CurlCall() {
    Curl().multi_remove_handle(_multi, handle);
    Curl().easy_cleanup(handle);
    Curl().slist_free_all(_headers);
  }
  CurlCall(const CurlCall&) = delete;

  void End(CURLcode code) {
    if (code == CURLE_OK) return transfer.Finish(_statusLine);
    const bool hasTimedOut = code == CURLE_OPERATION_TIMEDOUT && transfer.timeout > 0;
    transfer.Fail(hasTimedOut ? std::string(RequestTimeoutError) : Curl().easy_strerror(code));
  }

  Transfer& transfer;
  CURL* const handle = Curl().easy_init();

 private:
  template <class Value>
  void Set(CURLoption option, Value value) {
    Curl().easy_setopt(handle, option, value);
  }

  void SetMethod() {
    const Method method = transfer.method;
    const auto size = static_cast<curl_off_t>(transfer.BodySize());
    if (method == Method::Head) return Set(CURLOPT_NOBODY, 1L);
    if (method == Method::Put) {
      Set(CURLOPT_UPLOAD, 1L);
      return Set(CURLOPT_INFILESIZE_LARGE, size);
    }
    if (size > 0 || method == Method::Post) {
      Set(CURLOPT_POST, 1L);
      Set(CURLOPT_POSTFIELDSIZE_LARGE, size);
    }
    const bool isDefaultMethod = method == Method::Post || (method == Method::Get && size == 0);
    if (!isDefaultMethod) Set(CURLOPT_CUSTOMREQUEST, MethodName(method));
  }

  void SetHeaders() {
    const auto add = [this](const std::string& line) {
      _headers = Curl().slist_append(_headers, line.c_str());
    };
    // libcurl leaves out headers with an empty value, unless they are written in this form.
    for (const auto& [name, value] : transfer.headers) add(value.empty() ? name + ";" : name + ": " + value);
    if (transfer.BodySize() > 0 && !transfer.headers.contains("Content-Type"))
      add("Content-Type: application/octet-stream");
    // By default, libcurl asks the server for permission before it sends a large body. An empty "Expect"
    // header turns this off.
    if (!transfer.headers.contains("Expect")) add("Expect:");
    Set(CURLOPT_HTTPHEADER, _headers);
  }

  static std::size_t OnBodyRequested(char* data, std::size_t size, std::size_t count, void* self) {
    return static_cast<CurlCall*>(self)->transfer.ReadBody(
        {reinterpret_cast<std::uint8_t*>(data), size * count});
  }

  // After a redirect, the body may have to be sent again.
  static int OnRewind(void* self, curl_off_t offset, int origin) {
    if (origin != SEEK_SET || offset < 0) return CURL_SEEKFUNC_CANTSEEK;
    static_cast<CurlCall*>(self)->transfer.RewindBody(static_cast<std::uint64_t>(offset));
    return CURL_SEEKFUNC_OK;
  }

  static std::size_t OnHeader(char* data, std::size_t size, std::size_t count, void* self) {
    auto& call = *static_cast<CurlCall*>(self);
    WebResponse& response = call.transfer.response;
    const std::string_view line = base::Trim({data, size * count});
    if (line.starts_with("HTTP/")) {
      // After a redirect, a new response begins. Only the last one counts.
      long status = 0;
      Curl().easy_getinfo(call.handle, CURLINFO_RESPONSE_CODE, &status);
      call._statusLine = line;
      response.status = static_cast<int>(status);
      response.headers.clear();
    } else if (const std::size_t colon = line.find(':'); colon != std::string_view::npos) {
      const std::string_view value = base::Trim(line.substr(colon + 1));
      const auto [entry, isNew] = response.headers.try_emplace(std::string(line.substr(0, colon)), value);
      if (!isNew) entry->second.append(", ").append(value);
    }
    return size * count;
  }

  static std::size_t OnReceived(char* data, std::size_t size, std::size_t count, void* self) {
    auto& call = *static_cast<CurlCall*>(self);
    curl_off_t contentLength = 0;
    if (call.transfer.ReceivedBytes() == 0)
      Curl().easy_getinfo(call.handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &contentLength);
    if (contentLength > 0 && !call.transfer.Expect(static_cast<std::uint64_t>(contentLength))) return 0;
    return call.transfer.Receive(base::AsBytes({data, size * count})) ? size * count : 0;
  }

  CURLM* _multi;
  curl_slist* _headers = nullptr;
  std::string _statusLine;
};

class CurlTransport final : public Transport {
 public:
  CurlTransport(const Engine& engine, std::string probeAddress)
      : _engine(engine), _probeAddress(std::move(probeAddress)) {}
  ~CurlTransport() override {
    _calls.clear();
    if (!_multi) return;
    Curl().multi_cleanup(_multi);
    Curl().global_cleanup();
  }

  void Begin(Transfer& transfer) override {
    if (!Curl().IsLoaded()) return transfer.Fail("libcurl is not installed");
    if (!_multi) {
      Curl().global_init(CURL_GLOBAL_DEFAULT);
      _multi = Curl().multi_init();
    }
    _calls.emplace_back(_multi, transfer);
  }

  void Forget(Transfer& transfer) override {
    _calls.remove_if([&](const CurlCall& call) { return &call.transfer == &transfer; });
  }

  void Step() override {
    if (_calls.empty()) return;
    // With the simulated clock, frames pass so quickly that the game would give up on a request before the
    // server could respond. So wait for a response, but no longer than a real frame lasts.
    if (_engine.Settings().hasSimulatedClock)
      Curl().multi_poll(_multi, nullptr, 0, FrameMilliseconds, nullptr);
    int remaining = 0;
    Curl().multi_perform(_multi, &remaining);
    while (const CURLMsg* message = Curl().multi_info_read(_multi, &remaining)) {
      const auto call = std::ranges::find(_calls, message->easy_handle, &CurlCall::handle);
      if (message->msg != CURLMSG_DONE || call == _calls.end()) continue;
      call->End(message->data.result);
      _calls.erase(call);
    }
  }

  std::vector<std::string> ResolveHost(const std::string& host) override {
    addrinfo* firstAddress = nullptr;
    if (getaddrinfo(host.c_str(), nullptr, nullptr, &firstAddress) != 0) return {};
    std::vector<std::string> addresses;
    std::array<char, NI_MAXHOST> numericAddress{};
    for (const addrinfo* address = firstAddress; address; address = address->ai_next)
      if (getnameinfo(address->ai_addr, address->ai_addrlen, numericAddress.data(), numericAddress.size(),
                      nullptr, 0, NI_NUMERICHOST) == 0)
        addresses.emplace_back(numericAddress.data());
    freeaddrinfo(firstAddress);
    return addresses;
  }

  std::string ProbeAddress() const override { return _probeAddress; }

 private:
  const Engine& _engine;
  const std::string _probeAddress;
  CURLM* _multi = nullptr;  // created with the first request
  std::list<CurlCall> _calls;
};
}  // namespace

std::unique_ptr<Transport> MakeCurlTransport(const Engine& engine, std::string probeAddress) {
  return std::make_unique<CurlTransport>(engine, std::move(probeAddress));
}

}  // namespace engine
