#include "content/profile/catalogue_updater.h"

#include "content/network/http_status.h"

namespace content {

void CatalogueUpdater::Update() {
  if (_isUpdating) {
    if (_settings.SecondUpdateFails) OnUpdated.Invoke(false);
    return;
  }
  _isUpdating = true;
  _settings.Request(_etag, _request.WhileAlive([this](const ENetworkRequestSucceedResult& answer) {
    End(ProcessResponse(answer));
  }),
                    _request.WhileAlive([this](const ENetworkRequestFailedResult&) { End(false); }));
}

void CatalogueUpdater::Abort() {
  _request.Clear();
  if (_isUpdating) End(false);
}

bool CatalogueUpdater::ProcessResponse(const ENetworkRequestSucceedResult& answer) {
  if (answer.ResponseCode == NotModifiedStatus) return true;
  const Verdict verdict = _settings.Accept(answer);
  if (verdict != Verdict::Accepted) return verdict == Verdict::Refused;
  const std::string etag = answer.Header("x-vard-etag");
  if (!etag.empty() || _settings.ForgetsEtagIfNoneCame) _etag = etag;
  if (_settings.Write(answer.Body()) && !etag.empty()) _settings.StoreEtag(etag);
  return true;
}

void CatalogueUpdater::End(bool isSuccess) {
  _isUpdating = false;
  OnUpdated.Invoke(isSuccess);
  if (_settings.RemovesSubscribers) OnUpdated.UnsubscribeAll();
}

}  // namespace content
