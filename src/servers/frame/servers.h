// Passes each request to the service that is named in its address, and turns exceptions into HTTP statuses.
#pragma once

#include "servers/frame/call.h"

namespace servers {

class Servers {
 public:
  struct Settings {
    std::string root;  // the address at which clients reach the servers
    base::Path stateFolder;
    base::Path servedFolder;
    core::Json serviceSettings;
  };
  explicit Servers(Settings settings) : _settings(std::move(settings)), _files(_settings.servedFolder) {}

  // The request's address must not include Settings::root. Example: "/awards/api/v1/awards?x=1".
  Response Serve(engine::SentRequest request, base::DateTime now) const;
  core::Json& ServiceSettings() { return _settings.serviceSettings; }

  // Returns the service's name, which is the first part of the address, such as "awards".
  static std::string_view GetServiceName(std::string_view address);

 private:
  Settings _settings;
  ServedFiles _files;
};

}  // namespace servers
