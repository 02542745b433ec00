// Loads libcurl only when the first real request is sent. libcurl depends on thirty other libraries, which
// would add 5 ms and 4 MB to every launch, and the simulated servers don't need it.
#pragma once

#include <curl/curl.h>
#include <dlfcn.h>

namespace engine {

class CurlLibrary {
  void* const _library = dlopen("libcurl.so.4", RTLD_NOW);

  void* Find(const char* name) const { return _library ? dlsym(_library, name) : nullptr; }

 public:
  bool IsLoaded() const { return _library != nullptr; }

#define CURL_FUNCTION(name) \
  decltype(&curl_##name) const name = reinterpret_cast<decltype(&curl_##name)>(Find("curl_" #name))
  CURL_FUNCTION(easy_cleanup);
  CURL_FUNCTION(easy_getinfo);
  CURL_FUNCTION(easy_init);
  CURL_FUNCTION(easy_setopt);
  CURL_FUNCTION(easy_strerror);
  CURL_FUNCTION(global_cleanup);
  CURL_FUNCTION(global_init);
  CURL_FUNCTION(multi_add_handle);
  CURL_FUNCTION(multi_cleanup);
  CURL_FUNCTION(multi_info_read);
  CURL_FUNCTION(multi_init);
  CURL_FUNCTION(multi_perform);
  CURL_FUNCTION(multi_poll);
  CURL_FUNCTION(multi_remove_handle);
  CURL_FUNCTION(slist_append);
  CURL_FUNCTION(slist_free_all);
#undef CURL_FUNCTION
};

inline const CurlLibrary& Curl() {
  static const CurlLibrary Loaded;
  return Loaded;
}

}  // namespace engine
