// All services behind one root: finds the one that a request is for, and turns what it throws into a status.
#pragma once

#include "servers/frame/call.h"

namespace servers {

class Servers {
 public:
  struct Settings {
    std::string root;  // as clients reach it
    base::Path stateFolder;
    base::Path servedFolder;
    core::Json offer;
  };
  explicit Servers(Settings settings) : _settings(std::move(settings)), _files(_settings.servedFolder) {}

  // The request's address is what follows the root: "/awards/api/v1/awards?x=1".
  Answer Serve(engine::SentRequest request, base::DateTime now) const;
  core::Json& Offer() { return _settings.offer; }

  static std::string_view ServiceOf(std::string_view address);  // "awards"

 private:
  Settings _settings;
  ServedFiles _files;
};

}  // namespace servers
