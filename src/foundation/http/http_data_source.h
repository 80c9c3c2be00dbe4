#pragma once
#include <string>
#include <utility>

#include "foundation/http/http_connection_extensions.h"
#include "foundation/i_data_source.h"

namespace foundation {

// A record that a server gives for one request. LoadAsync asks it anew, Load repeats the last answer. The error code is
// the status of an answer that failed.
template <class TData, class TRequest>
class HttpDataSource final : public IAsyncDataSource<TData> {
 public:
  HttpDataSource(IHttpConnection& httpConnection, std::string uri, HttpMethod httpMethod, TRequest request)
      : httpConnection_(httpConnection), uri_(std::move(uri)), httpMethod_(httpMethod), request_(std::move(request)) {}

  // Also after a failure, with an empty record.
  base::Event<const TData&>& Updated() override { return updated_; }
  ActionResult<TData> Load() override { return result_; }

  base::Task<ActionResult<TData>> LoadAsync() override {
    const auto response =
        co_await Send<TData, std::string>(httpConnection_, uri_, httpMethod_, request_, base::CancellationToken{});
    result_ = {response.data.value_or(TData{}), ErrorCodeOf(response)};
    updated_(result_.result);
    co_return result_;
  }

 private:
  // No answer has no status to tell, and is a failure all the same, as is an answer without content.
  static std::int32_t ErrorCodeOf(const HttpResponse<TData, std::string>& response) {
    if (response.data) return ErrorCode::None;
    return response.statusCode == 0 || IsSuccess(response.statusCode) ? ErrorCode::DataSourceEmpty
                                                                      : response.statusCode;
  }

  IHttpConnection& httpConnection_;
  std::string uri_;
  HttpMethod httpMethod_;
  TRequest request_;
  ActionResult<TData> result_{{}, ErrorCode::DataSourceEmpty};
  base::Event<const TData&> updated_;
};

}  // namespace foundation
