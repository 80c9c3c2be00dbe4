#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "backend/server.h"
#include "engine/i_web.h"

namespace backend {

// Stands before the real web and takes every request to velmor.invalid and the hosts below it. These names exist
// nowhere else, so that no address in settings or answers ever has to change.
class Door final : public engine::IWeb {
 public:
  using Dates = std::function<base::DateTime()>;

  // Without an address the program itself answers, on a later frame. Else the requests go there:
  // "http://localhost:8080".
  Door(engine::IWeb& web, std::shared_ptr<Server> server, Dates gamesDate, std::string address = {});

  engine::WebCall Send(engine::WebRequest request) override;

 private:
  base::Task<engine::WebResponse> Follow(engine::WebRequest request, base::Task<engine::WebResponse> response);
  base::Task<Response> Ask(Request request) const;
  static base::Task<engine::WebResponse> Deliver(engine::WebRequest request, base::Task<Response> answer,
                                                 std::shared_ptr<float> progress);

  engine::IWeb& web_;
  std::shared_ptr<Server> server_;
  Dates gamesDate_;
  std::string address_;
};

// "Thu, 15 Jan 2026 18:42:05 GMT"
std::string HttpDate(base::DateTime date);

}  // namespace backend
