// Runs the game's simulated servers as a separate program. The first line of the output is the address to
// pass to the game's --server option.
#include <httplib.h>
#include <malloc.h>
#include <unistd.h>

#include <atomic>
#include <iostream>
#include <mutex>

#include "base/command_line.h"
#include "base/gzip.h"
#include "base/number_text.h"
#include "base/programs.h"
#include "base/runtime.h"
#include "base/vdr/vdr_package_parser.h"
#include "platform/simulated_device/device_script.h"
#include "servers/frame/servers.h"

namespace {
constexpr const char* Usage = R"(Usage: sudoku-server [OPTIONS]
  --port N        port to use (default: any free port)
  --data DIR      folder for the data of the players (default: ./sudoku-servers)
  --config FILE   what the servers offer: a JSON file, or one of holiday, ads, returning
  --now TIME      date and time at startup, such as 2026-01-31T10:00:00Z
)";
constexpr const char* Loopback = "127.0.0.1";
constexpr std::size_t MaxConnections = sizeof(void*) == 4 ? 100 : 500;
// The maximum total size of all request bodies that are processed at the same time, in bytes.
constexpr std::size_t MaxBytesOfAllBodies = 256 << 20;
constexpr int ContentTooLarge = 413, ServiceUnavailable = 503;  // HTTP status codes
// Small bodies are accepted even if MaxBytesOfAllBodies is reached, so that large ones don't block them.
constexpr std::size_t SmallBody = 64 << 10;

struct Options {
  std::optional<std::uint16_t> port = 0;
  base::Path dataFolder = "sudoku-servers";
  base::Path config;
  std::optional<base::DateTime> now = base::MakeSystemClock()->UtcNow();
};

// Returns std::nullopt if an option is unknown or has an invalid value.
std::optional<Options> ParseOptions(std::span<char* const> arguments) {
  if (arguments.size() % 2 != 0) return std::nullopt;
  Options options;
  for (std::size_t i = 0; i < arguments.size(); i += 2) {
    const std::string_view name = arguments[i];
    const char* const value = arguments[i + 1];
    if (name == "--port")
      options.port = base::ParseExactNumber<std::uint16_t>(value);
    else if (name == "--data")
      options.dataFolder = value;
    else if (name == "--config")
      options.config = value;
    else if (name == "--now")
      options.now = base::ParseIsoDate(value);
    else
      return std::nullopt;
  }
  const bool areValuesValid = options.port && options.now;
  return areValuesValid ? std::optional(options) : std::nullopt;
}

// Reads the settings of the simulated servers, for example the list of live events.
core::Json ReadServerSettings(const base::Path& config) {
  base::VDRPackageParser gameAssets;
  if (!gameAssets.Initialize(base::ProgramFolder() / "assets/game.vdr"))
    throw std::runtime_error("the file assets/game.vdr next to this program is missing or damaged");
  const auto readAsset = [&](const std::string& name) { return gameAssets.TryGetResourceString(name); };
  return platform::LoadDeviceScript(readAsset, config).Server;
}

engine::SentRequest ToServiceRequest(const httplib::Request& httpRequest) {
  using enum engine::Method;
  engine::SentRequest request{.method = Get,
                              .address = httpRequest.target,
                              .headers = {httpRequest.headers.begin(), httpRequest.headers.end()},
                              .body = {httpRequest.body.begin(), httpRequest.body.end()}};
  for (const auto method : {Post, Put, Delete, Head})
    if (httpRequest.method == MethodName(method)) request.method = method;
  // The HTTP library has decompressed the body, but the services expect it in its original form.
  const bool wasDecompressedByLibrary = GetHeaderValue(request.headers, "Content-Encoding") == "gzip";
  if (wasDecompressedByLibrary) request.body = base::Compress(request.body);
  return request;
}

void FillHttpResponse(const servers::Response& response, httplib::Response& httpResponse) {
  httpResponse.status = response.status;
  for (const auto& [name, value] : response.headers) httpResponse.set_header(name, value);
  if (response.file.empty()) {
    httpResponse.body = base::AsText(response.body);
    return;
  }
  std::optional<std::string> content = base::ReadText(response.file);
  if (content)
    httpResponse.body = *std::move(content);
  else
    httpResponse.status = 500;
}

// Adds the size of a request's body to a total, and subtracts it again when this object is destroyed.
class CountedBodySize {
 public:
  explicit CountedBodySize(std::atomic<std::size_t>& totalSize) : _totalSize(totalSize) {}
  CountedBodySize(const CountedBodySize&) = delete;
  ~CountedBodySize() { Set(0); }

  std::size_t Get() const { return _size; }
  void Set(std::size_t size) {
    _totalSize += size - _size;
    _size = size;
  }
  bool IsTotalTooLarge() const { return _totalSize > MaxBytesOfAllBodies; }

 private:
  std::atomic<std::size_t>& _totalSize;
  std::size_t _size = 0;
};

// Returns the HTTP status for a request whose body is too large, or std::nullopt.
std::optional<int> CheckSize(const CountedBodySize& countedSize) {
  const bool isSmall = countedSize.Get() <= SmallBody;
  if (!isSmall && countedSize.IsTotalTooLarge()) return ServiceUnavailable;
  if (countedSize.Get() > engine::MaxBodySize) return ContentTooLarge;
  return std::nullopt;
}

// Reads the body of a request, and limits its real length. The HTTP library only checks the length that the
// request states. If the body is too large, returns the HTTP status for the response, but still reads the
// rest, which would otherwise be treated as the next request.
std::optional<int> ReadBody(const httplib::ContentReader& read, std::string& body,
                            CountedBodySize& countedSize) {
  std::optional<int> errorStatus;
  const bool isComplete = read([&](const char* data, std::size_t size) {
    constexpr bool ContinueReading = true;  // even if the body is too large
    if (errorStatus) return ContinueReading;
    countedSize.Set(countedSize.Get() + size);
    errorStatus = CheckSize(countedSize);
    if (errorStatus) {
      std::string().swap(body);  // frees the memory immediately
      countedSize.Set(0);
    } else {
      body.append(data, size);
    }
    return ContinueReading;
  });
  const bool hasLibraryRefusedBody = !isComplete && !errorStatus;
  return hasLibraryRefusedBody ? ContentTooLarge : errorStatus;
}

void ConfigureConnections(httplib::Server& httpServer) {
  httpServer.set_payload_max_length(engine::MaxBodySize);
  // With the HTTP library's default options, a second server could use the same port.
  httpServer.set_socket_options([](socket_t socket) {
    const int isEnabled = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &isEnabled, sizeof isEnabled);
  });
  httpServer.set_tcp_nodelay(true);
  // Each open connection needs its own thread. The limit is lower on 32-bit systems, which have less memory.
  httpServer.new_task_queue = [] { return new httplib::ThreadPool(MaxConnections); };
}

// Returns the port that the server uses. If `requestedPort` is 0, chooses any free port.
int BindToPort(httplib::Server& httpServer, int requestedPort) {
  int port = requestedPort;
  if (requestedPort == 0)
    port = httpServer.bind_to_any_port(Loopback);
  else if (!httpServer.bind_to_port(Loopback, requestedPort))
    port = -1;
  if (port < 0) throw std::runtime_error("the port is not available");
  return port;
}

// Runs the servers until the program is stopped. Returns the exit code.
int RunServers(const Options& options) {
  if (!base::MakeFolder(options.dataFolder) || access(options.dataFolder.c_str(), W_OK) != 0)
    throw std::runtime_error("cannot write to " + options.dataFolder.string());
  core::Json serverSettings = ReadServerSettings(options.config);
  httplib::Server httpServer;
  ConfigureConnections(httpServer);
  const int port = BindToPort(httpServer, *options.port);

  const std::string root = std::string("http://") + Loopback + ":" + std::to_string(port);
  const servers::Servers services({.root = root,
                                   .stateFolder = options.dataFolder,
                                   .servedFolder = base::ProgramFolder() / "served",
                                   .serviceSettings = std::move(serverSettings)});
  const base::TimeSpan clockOffset = options.now->ToUniversalTime() - base::MakeSystemClock()->UtcNow();
  const auto clock = base::MakeSystemClock(clockOffset);
  std::mutex servicesMutex;
  const auto respond = [&](const httplib::Request& httpRequest, httplib::Response& httpResponse) {
    std::unique_lock lock(servicesMutex);
    const servers::Response response = services.Serve(ToServiceRequest(httpRequest), clock->UtcNow());
    lock.unlock();  // other requests don't have to wait while a pack is read
    FillHttpResponse(response, httpResponse);
  };
  std::atomic<std::size_t> totalBodySize = 0;
  mallopt(M_MMAP_THRESHOLD, 1 << 20);  // otherwise, the allocator would keep the memory of large bodies
  const auto readBodyAndRespond = [&](const httplib::Request& requestWithoutBody,
                                      httplib::Response& httpResponse, const httplib::ContentReader& read) {
    httplib::Request httpRequest = requestWithoutBody;
    CountedBodySize countedSize(totalBodySize);
    if (const auto errorStatus = ReadBody(read, httpRequest.body, countedSize))
      httpResponse.status = *errorStatus;
    else
      respond(httpRequest, httpResponse);
  };
  httpServer.Get(".*", respond);
  httpServer.Post(".*", readBodyAndRespond).Put(".*", readBodyAndRespond).Delete(".*", readBodyAndRespond);
  std::cout << root << std::endl;
  return httpServer.listen_after_bind() ? 0 : 1;
}
}  // namespace

int main(int argumentCount, char** arguments) {
  if (base::IsHelpRequested({arguments + 1, arguments + argumentCount})) {
    std::cout << Usage;
    return 0;
  }
  const std::optional<Options> options = ParseOptions({arguments + 1, arguments + argumentCount});
  if (!options) {
    std::cerr << Usage;
    return 2;
  }
  try {
    return RunServers(*options);
  } catch (const std::runtime_error& error) {
    std::cerr << error.what() << "\n";
    return 2;
  }
}
