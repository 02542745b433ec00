// The address and the time limits of the content delivery server, and the headers that describe this device
// to the server.
#pragma once

#include "content/application.h"
#include "content/network/server_settings.h"

namespace engine {
class Device;
}

namespace content {

class VGASServerLink final : public BaseServerLink {
 public:
  explicit VGASServerLink(std::string link) : Link(std::move(link)) {}
  std::string ModuleName() const override { return "VGAS"; }
  std::string GetLink() const override { return Link; }
  int GetTimeout() const override { return Timeout; }
  std::vector<int> GetRequestDelays() const override { return RequestDelays; }

  std::string Link;  // ends in "/api/v2/"
  // All times are in seconds. `Timeout` also limits the time that a request waits in the queue.
  int Timeout = 60;
  std::vector<int> RequestDelays{30, 60, 120, 240, 300};
  float RequestStartedTimeOutSeconds = 5;
  float RequestDoesntProgressTimeOutSeconds = 10;
};

class IRequestsHeadersProvider {
 public:
  virtual ~IRequestsHeadersProvider() = default;
  virtual std::string EAID() const = 0;
  virtual std::string EUID() const = 0;
  virtual int RAM() const = 0;  // in megabytes
  virtual std::string Platform() const = 0;
  virtual std::string AppVersion() const = 0;
  virtual std::string ScreenResolution() const = 0;  // "1080x2340"
  virtual std::string Locale() const = 0;
  // Selects which content the server offers: "unpublished", "published", "draft" or "testing".
  virtual std::string Status() const = 0;
  std::string UserAgent() const { return EAID() + "/" + AppVersion(); }
};

class DefaultRequestsHeadersProvider final : public IRequestsHeadersProvider {
 public:
  DefaultRequestsHeadersProvider(const IApplication& application, const engine::Device& device)
      : _application(application), _device(device) {}

  std::string EAID() const override { return _application.Eaid(); }
  std::string EUID() const override { return _application.Euid(); }
  int RAM() const override;
  std::string Platform() const override { return "android"; }
  std::string AppVersion() const override { return _application.Version(); }
  std::string ScreenResolution() const override;
  std::string Locale() const override { return _application.LanguageCode(); }
  std::string Status() const override { return "published"; }

 private:
  const IApplication& _application;
  const engine::Device& _device;
};

}  // namespace content
