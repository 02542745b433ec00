// What the clients tell servers about this installation, and hear of its sessions. Bound in the second wave.
#pragma once

#include <string>

#include "base/signal.h"

namespace content {

class IApplication {
 public:
  virtual ~IApplication() = default;
  virtual std::string Eaid() const = 0;  // of the installation
  virtual std::string Euid() const = 0;  // of the player
  virtual std::string Version() const = 0;
  virtual std::string LanguageCode() const = 0;
  std::string UserAgent() const { return Eaid() + "/" + Version(); }

  // True when a session starts or is taken up again, false when it stops or may.
  base::Signal<bool> SessionChanged;
};

}  // namespace content
