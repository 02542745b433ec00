// The address and timing of a module's server, found by the module's name: "Tournaments", "VGAS".
//
//   const std::string url = ServerSettings::GetLink("Tournaments").value_or("") + "/timestamp";
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace content {

class BaseServerLink {
 public:
  virtual ~BaseServerLink() = default;
  virtual std::string ModuleName() const = 0;
  virtual std::string GetLink() const = 0;
  virtual int GetTimeout() const = 0;                     // seconds
  virtual std::vector<int> GetRequestDelays() const = 0;  // seconds between retries
};

// It is here, and not with the tournaments, for the puzzle of the day asks their server for the time.
class TournamentsServerLink final : public BaseServerLink {
 public:
  enum class ServerTarget { Develop = 0, Release = 1 };

  explicit TournamentsServerLink(const std::string& url) : ReleaseUrl(url), DevelopUrl(url) {}
  std::string ModuleName() const override { return "Tournaments"; }
  std::string GetLink() const override { return ReleaseUrl; }  // whatever the target
  int GetTimeout() const override { return RequestTimeout; }
  std::vector<int> GetRequestDelays() const override { return {}; }

  ServerTarget Target = ServerTarget::Release;
  std::string ReleaseUrl;
  std::string DevelopUrl;
  int RequestTimeout = 5;
};

// Of two links with one name the first counts.
struct ServerLinks {
  std::vector<std::shared_ptr<BaseServerLink>> Links;

  // A link of another type is a programming error.
  template <class T>
  T* GetLinkObject(std::string_view moduleName) const {
    BaseServerLink* link = Find(moduleName);
    return link ? &dynamic_cast<T&>(*link) : nullptr;
  }
  std::optional<std::string> GetLink(std::string_view moduleName) const;
  int GetTimeout(std::string_view moduleName) const;  // -1 without a link
  std::optional<std::vector<int>> GetRequestDelays(std::string_view moduleName) const;

 private:
  BaseServerLink* Find(std::string_view moduleName) const;
};

// Those of the running game. To ask before Init, which the third wave calls, is a programming error.
struct ServerSettings {
  static void Init(ServerLinks links);  // again: in the place of the earlier ones

  template <class T>
  static T* GetLinkObject(std::string_view moduleName) {
    return Links().GetLinkObject<T>(moduleName);
  }
  static std::optional<std::string> GetLink(std::string_view moduleName) {
    return Links().GetLink(moduleName);
  }
  static int GetTimeout(std::string_view moduleName) { return Links().GetTimeout(moduleName); }
  static std::optional<std::vector<int>> GetRequestDelays(std::string_view moduleName) {
    return Links().GetRequestDelays(moduleName);
  }

 private:
  static const ServerLinks& Links();
};

}  // namespace content
