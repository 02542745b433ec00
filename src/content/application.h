// The data about this installation that the HTTP clients send to servers, and a signal for the player's
// sessions. app/start_order.cpp shows when this service is created.
#pragma once

#include <string>

#include "base/signal.h"

namespace content {

class IApplication {
 public:
  virtual ~IApplication() = default;
  virtual std::string Eaid() const = 0;  // the id of the installation
  virtual std::string Euid() const = 0;  // the id of the player
  virtual std::string Version() const = 0;
  virtual std::string LanguageCode() const = 0;
  std::string UserAgent() const { return Eaid() + "/" + Version(); }

  // Raised with true when a session starts or continues, and with false when it ends or may end.
  base::Signal<bool> SessionChanged;
};

}  // namespace content
