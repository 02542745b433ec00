// A fixture to test network clients. `_createResponse` creates the response to every request. Requests and
// analytics events are recorded.
#pragma once

#include <gmock/gmock.h>

#include "content/application.h"
#include "core/reports/error_handler.h"
#include "core/services/project_context.h"
#include "engine/scene/component.h"
#include "engine/web/in_process_transport.h"
#include "tests/support/game_test.h"

namespace content {

using engine::SentRequest;
using engine::ServerResponse;
using testing::ElementsAre;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

inline base::Bytes BytesOf(std::string_view text) {
  return {text.begin(), text.end()};
}

class ClientsTest : public test::GameTest {
 protected:
  explicit ClientsTest(engine::EngineSettings settings = {}) : GameTest(std::move(settings)) {
    _project.Services().BindExisting<core::IAnalyticsEvents>(_analytics);
    _engine.GetWeb().SetTransport(
        std::make_unique<engine::InProcessTransport>(_engine, [this](SentRequest request) {
          _requests.push_back(request);
          return _createResponse(request);
        }));
  }

  void SetOnline(bool isOnline) {
    _engine.GetDevice().reachability = isOnline ? engine::Reachability::Carrier : engine::Reachability::None;
  }
  // Returns the addresses of the requests since the last call.
  Texts TakeRequestedUrls() {
    Texts addresses;
    for (const SentRequest& request : std::exchange(_requests, {})) addresses.push_back(request.address);
    return addresses;
  }
  Texts TakeResults() { return std::exchange(_results, {}); }
  // Returns the analytics events since the last call, for example "parse_error: coord".
  Texts TakeReports() { return std::exchange(_analytics.reports, {}); }
  // Simulates a full disk for the next attempt to write the temporary file at `path`.
  static void SimulateFullDiskFor(const base::Path& path) {
    base::MakeFolder(path.parent_path());
    std::filesystem::create_symlink("/dev/full", path);
  }

  struct Analytics final : core::IAnalyticsEvents {
    void SendEvent(std::string_view, const core::Json::Object& parameters) override {
      last = parameters;
      reports.push_back(last.Get("reason").AsText().value() + ": " +
                        last.Get("object").AsText().value_or(""));
    }
    Texts reports;
    core::Json last;
  };
  struct Installation final : IApplication {
    std::string Eaid() const override { return "app"; }
    std::string Euid() const override { return "user"; }
    std::string Version() const override { return "1.2"; }
    std::string LanguageCode() const override { return "de"; }
  };
  struct Host final : engine::Component {};

  std::function<ServerResponse(const SentRequest&)> _createResponse = [](const SentRequest&) {
    return ServerResponse();
  };
  std::vector<SentRequest> _requests;
  Texts _results;  // what callbacks have received
  Analytics _analytics;
  Installation _application;
  core::ProjectContext _project;
  Host& _host = _root.AddChild("host").Add<Host>();
};

}  // namespace content
