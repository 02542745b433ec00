// Links that open the game, such as "vardimontsudoku://croco?eventid=12". The native side keeps the one that
// the game was started or brought back with; here it finds the feature that it is meant for.
//
// Which features there are stands in feature_links.h.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/files.h"
#include "base/signal.h"
#include "engine/motion/routine.h"

namespace game {

enum class DeepLinkAnswer {
  WrongURL = -1,   // not this one's link
  NotFound = 0,    // but there is nothing to open
  Success = 1,     // opened
  DelayNeeded = 2  // not yet; worth another try
};

// One feature that can be opened by links that begin with its key.
class IDeeplinkProcessor {
 public:
  virtual ~IDeeplinkProcessor() = default;
  virtual std::string_view Key() const = 0;
  virtual DeepLinkAnswer Handle(const std::string& link) = 0;
};

// Brings a file of the player's to a server. Bound by whoever talks to them.
class IFileUploader {
 public:
  virtual ~IFileUploader() = default;
  virtual void UploadFile(const base::Path& file, const std::string& url, bool showUi) = 0;
};

class DeepLinkHelper {
 public:
  // What the support desk gets when the player follows its link, and where; without an address, nothing.
  struct Dump {
    std::vector<base::Path> files;
    std::string url;
  };
  explicit DeepLinkHelper(Dump dump) : _dump(std::move(dump)) {}
  ~DeepLinkHelper() { _underWay.Stop(); }

  // Of two whose keys both fit a link, the one that was added first gets it.
  void Add(std::unique_ptr<IDeeplinkProcessor> processor) { _processors.push_back(std::move(processor)); }
  // A feature whose windows lie outside of the scene's manager: while one is open no link is followed.
  void NeverWhile(std::function<bool()> isOpen) { _exceptions.push_back(std::move(isOpen)); }

  // The link that waits at the native side, which then forgets it; empty when there is none.
  std::string GetDeepLink();
  // What GetDeepLink last found, also after it was followed.
  const std::string& CachedLink() const { return _cachedLink; }

  // A start by a link: follows the cached one when the menu has settled, and if need be some more times, each
  // a little later. Until then a popup would cost the player what they came for.
  void ProcessDeepLink();
  bool IsStartLinkUnderWay() const { return _underWay.IsRunning(); }
  // Whether the link was opened.
  bool ProcessDeepLink(const std::string& link, bool triesAgain = false);
  // The player is back, perhaps by a link.
  void ProcessDeepLinkFromBackground();

  bool IsMainMenu() const;
  bool IsOpenPopup() const;

  bool HandleDeepLinks = false;                           // the main menu is there and listens
  base::Signal<bool> AfterProcessDeepLinkFromBackground;  // whether a link was followed

 private:
  void ProcessDumpDeepLink(std::string_view link) const;
  engine::Routine TryAgain(IDeeplinkProcessor& processor, std::string link);

  Dump _dump;
  std::vector<std::unique_ptr<IDeeplinkProcessor>> _processors;
  std::vector<std::function<bool()>> _exceptions;
  std::string _cachedLink;
  engine::RoutineHandle _underWay;
};

}  // namespace game
