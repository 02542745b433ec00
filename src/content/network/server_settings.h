// Finds the address and the time limits of a server by the name of the module that uses it, such as
// "Tournaments" or "VGAS".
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
  virtual int GetTimeout() const = 0;                     // in seconds
  virtual std::vector<int> GetRequestDelays() const = 0;  // pauses between attempts, in seconds
};

// The tournament server. Other features also ask it for the time.
class TournamentsServerLink final : public BaseServerLink {
 public:
  enum class ServerTarget { Develop = 0, Release = 1 };

  explicit TournamentsServerLink(const std::string& url) : ReleaseUrl(url), DevelopUrl(url) {}
  std::string ModuleName() const override { return "Tournaments"; }
  std::string GetLink() const override { return ReleaseUrl; }  // even if Target is Develop
  int GetTimeout() const override { return RequestTimeout; }
  std::vector<int> GetRequestDelays() const override { return {}; }

  ServerTarget Target = ServerTarget::Release;
  std::string ReleaseUrl;
  std::string DevelopUrl;
  int RequestTimeout = 5;
};

// The servers of the running game. Call Init() at startup; until then, all other functions throw an
// exception.
struct ServerSettings {
  // If several links have the same module name, the first one is used.
  using ServerLinks = std::vector<std::shared_ptr<BaseServerLink>>;
  static void Init(ServerLinks links);  // a later call replaces the links

  // Returns null if there is no link for this module. Throws std::bad_cast if the link isn't a T.
  template <class T>
  static T* GetLinkObject(std::string_view moduleName) {
    BaseServerLink* link = Find(moduleName);
    return link ? &dynamic_cast<T&>(*link) : nullptr;
  }
  static std::optional<std::string> GetLink(std::string_view moduleName);
  static int GetTimeout(std::string_view moduleName);  // −1 if there is no such link
  static std::optional<std::vector<int>> GetRequestDelays(std::string_view moduleName);

 private:
  static BaseServerLink* Find(std::string_view moduleName);
};

}  // namespace content
