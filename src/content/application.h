// The ids and version numbers that servers receive, and a signal that is raised when a session starts or
// ends.
#pragma once

#include <string>

#include "base/signal.h"

namespace content {

class IApplication {
 public:
  virtual ~IApplication() = default;
  virtual std::string Eaid() const = 0;  // the game's id, the same for all players
  virtual std::string Euid() const = 0;  // the player's id
  virtual std::string Version() const = 0;
  virtual std::string LanguageCode() const = 0;
  std::string UserAgent() const { return Eaid() + "/" + Version(); }

  // Raised with true when a session starts or continues. Raised with false when the game goes into the
  // background or the session ends.
  base::Signal<bool> SessionChanged;
};

}  // namespace content
