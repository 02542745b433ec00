// Handles links that open the game, such as "vardimontsudoku://croco?eventid=12", by passing them to the
// right feature.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "base/files.h"
#include "base/signal.h"
#include "engine/motion/routine.h"

namespace game {

enum class DeepLinkAnswer {
  WrongURL = -1,   // the link isn't meant for this feature
  NotFound = 0,    // there is nothing to open
  Success = 1,     // the feature was opened
  DelayNeeded = 2  // the feature isn't ready yet, so try again later
};

// A feature that can be opened through links.
struct IDeeplinkProcessor {
  std::string Key;  // the beginning of its links, in lower case
  std::function<DeepLinkAnswer(const std::string& link)> Handle;
};

// Uploads one of the player's files to a server.
class IFileUploader {
 public:
  virtual ~IFileUploader() = default;
  virtual void UploadFile(const base::Path& file, const std::string& url, bool showUi) = 0;
};

class DeepLinkHelper {
 public:
  // The files to upload when the player opens a link from our support team. If `url` is empty, nothing is
  // uploaded.
  struct SupportUpload {
    std::vector<base::Path> files;
    std::string url;
  };
  explicit DeepLinkHelper(SupportUpload supportUpload) : _supportUpload(std::move(supportUpload)) {}
  ~DeepLinkHelper() { _linkRoutine.Stop(); }

  // If several processors accept a link, the one added first handles it.
  void Add(IDeeplinkProcessor processor) { _processors.push_back(std::move(processor)); }
  // Links are ignored while `isOpen` returns true. Only needed for windows that the scene's window manager
  // doesn't know about.
  void AddBlocker(std::function<bool()> isOpen) { _blockers.push_back(std::move(isOpen)); }

  // Returns the link with which the game was opened, or an empty string. Returns each link only once.
  std::string GetDeepLink();
  // The last link returned by GetDeepLink().
  const std::string& CachedLink() const { return _cachedLink; }

  // Follows the link that launched the game. If the feature isn't ready yet, tries again a few times. Don't
  // open popups while IsStartLinkUnderWay() returns true, because they would block the link.
  void ProcessDeepLink();
  bool IsStartLinkUnderWay() const { return _linkRoutine.IsRunning(); }
  // Returns true if the link was opened.
  bool ProcessDeepLink(const std::string& link, bool canRetry = false);
  // Called when the player returns to the game, possibly through a link.
  void ProcessDeepLinkFromBackground();

  bool IsMainMenu() const;
  bool IsOpenPopup() const;

  bool HandleDeepLinks = false;                           // true when the main menu is ready for links
  base::Signal<bool> AfterProcessDeepLinkFromBackground;  // passes true if a link was followed

 private:
  void ProcessDumpDeepLink(std::string_view link) const;
  void UploadSupportFiles() const;
  engine::Routine RetryLink(IDeeplinkProcessor processor, std::string link);

  SupportUpload _supportUpload;
  std::vector<IDeeplinkProcessor> _processors;
  std::vector<std::function<bool()>> _blockers;
  std::string _cachedLink;
  engine::RoutineHandle _linkRoutine;
};

}  // namespace game
