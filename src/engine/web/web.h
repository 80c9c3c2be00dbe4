#pragma once
#include <memory>

#include "engine/i_web.h"

namespace engine {

// The real web, moved on by the frames: nothing here ever blocks one. Certificates are checked, redirects followed to
// http and https only, compressed answers unpacked.
class Web final : public IWeb {
 public:
  Web();
  WebCall Send(WebRequest request) override;

  // Blocks until something arrives, for so long at most: for who has no frames to draw meanwhile.
  void Wait(double seconds);

 private:
  class Connections;
  class Transfer;
  static base::Task<WebResponse> Run(std::shared_ptr<Connections> connections, WebRequest request,
                                     std::shared_ptr<float> progress);

  std::shared_ptr<Connections> connections_;
};

}  // namespace engine
