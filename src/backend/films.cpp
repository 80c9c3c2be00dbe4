// The films that the game shows as advertisements of its own.
#include <filesystem>

#include "backend/server.h"
#include "backend/services.h"
#include "engine/storage/files.h"

namespace backend {

namespace {

Response SendFilm(const Request& request, const Options& options) {
  // Its name alone, so that no address leads out of the folder.
  const auto name = std::filesystem::path(request.address.substr(0, request.address.find('?'))).filename();
  auto film = name.extension() == ".webm" ? engine::ReadFile(options.assets / "films" / name) : std::nullopt;
  return film ? Response{200, std::move(*film), "video/webm"} : Response{404};
}

}  // namespace

void AddFilms(Server& server) {
  server.Serve("GET films.velmor.invalid/",
               [&options = server.Options()](const Request& request) { return SendFilm(request, options); });
}

}  // namespace backend
