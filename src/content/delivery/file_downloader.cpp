#include "content/delivery/file_downloader.h"

#include "base/vdr/vdr_check.h"
#include "content/reports.h"

namespace content {

bool IsFinalResponse(const WebRequestResponse& response) {
  return response.Code == 200 || response.Code == 304 || response.Code == 404;
}

engine::Routine FileDownloader::Download(ContentEntry file, std::vector<std::string> cdns,
                                         std::function<void(int percent)> onProgress, Result& result) {
  std::string url = file.url;
  WebRequestResponse response;
  for (const std::string& cdn : cdns) {
    url = cdn + "/" + file.url;
    const auto received = std::make_shared<std::optional<WebRequestResponse>>();
    const WebRequest download =
        _services.web.Get(url, MakeOptionsWithTimeouts(_services.link),
                          [received](WebRequestResponse finished) { *received = std::move(finished); });
    while (!*received) {
      onProgress(static_cast<int>(download.DownloadProgress() * 100));
      co_await engine::NextFrame();
    }
    response = std::move(**received);
    if (!response.ServerTimedOut) break;
  }
  const auto bytes = std::make_shared<const base::Bytes>(std::move(response.Bytes));
  bool isValid = response.Success;
  if (isValid) co_await Check(file.resource_id, bytes, isValid);
  if (isValid) {
    result.bytes = bytes;
    co_return;
  }
  result.canRetry = !IsFinalResponse(response);
  ContentDeliveryErrors.Report(
      FailureReason::download_error, url,
      response.ServerTimedOut ? "Server timedOut error on download file " : "Error on download file ");
}

// The server doesn't send checksums, so this only checks that packages are intact, and that a cached package
// isn't replaced with anything but a package.
engine::Routine FileDownloader::Check(std::string id, SharedBytes bytes, bool& isValid) {
  const bool isPackage = bool(base::ReadPackageHeader(base::OpenPackageBytes(*bytes)));
  if (!isPackage) {
    const auto cachedFile = _services.cache.ProvideResourcePath(id);
    const auto cached = cachedFile ? base::OpenPackageFile(*cachedFile) : std::nullopt;
    const bool mustBePackage = cached && base::ReadPackageHeader(*cached);
    isValid = !mustBePackage;
    co_return;
  }
  const auto isIntact = std::make_shared<std::optional<bool>>();  // std::nullopt until the check is done
  _tasks.RunInBackground([bytes] { return base::IsIntactPackage(base::OpenPackageBytes(*bytes)); },
                         [isIntact](bool result) { *isIntact = result; });
  while (!isIntact->has_value()) co_await engine::NextFrame();
  isValid = isIntact->value();
}

}  // namespace content
