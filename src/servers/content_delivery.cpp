// Simulates the content service, which tells clients which files have changed. A file's id is its path, and
// ".pack" can be left out.
#include "servers/frame/rounds.h"
#include "servers/services.h"

namespace servers {

namespace {
using core::Json;

constexpr std::int64_t ResourceLifetime = 30 * Day;

// The request contains the id of each file that the client needs, and the version tag of the client's copy.
// The tag is empty if there is no copy. Unknown ids are ignored.
Response ListNewResources(const Call& call) {
  call.RequireHeaders({"x-vard-eaid", "x-vard-platform", "x-vard-app-version", "x-vard-screen-resolution",
                       "x-vard-locale", "x-vard-status"});
  Require(call.Header("Content-Type") == "application/json", "the body must be JSON", UnsupportedContentType);
  const Json tags = call.ParseJsonBody();
  Require(tags.IsObject(), "the body must be a JSON object");
  Json::List entries;
  for (const auto& [id, tag] : tags.Members()) {
    Require(tag.IsText(), "tags must be strings");
    const std::string path = call.files.Find(id) ? id : id + ".pack";
    const auto file = call.files.Find(path);
    if (!file) continue;
    const std::string currentTag = base::MakeContentTag(*file);
    const bool hasChanged = tag.AsText() != currentTag;
    if (!hasChanged) continue;
    entries.push_back(Json::Object{
        {"resource_id", id}, {"etag", currentTag}, {"url", path}, {"expiration_time", ResourceLifetime}});
  }
  return JsonResponse(Json(std::move(entries)));
}
}  // namespace

Response ServeContentDelivery(Call& call) {
  if (call.Is(Method::Post, "/api/v2/content")) return ListNewResources(call);
  if (!call.Is(Method::Get, "/api/v2/coord")) return NotFound();
  call.RequireHeader("user-agent");
  const Json content = Json::Object{{"cdn", core::ToJsonValue(call.Cdns())}};
  return JsonResponse(Json(Json::Object{{"errors", Json::List()}, {"success", true}, {"content", content}}));
}

}  // namespace servers
