/*
 * Keeps the builders that CodeModule objects register by name, and loads packages with them.
 * doLoad fetches the file's content from one of two folders, build picks the builder by the file's
 * name, and the result is kept as the root.
 */
#include "game/core/CodeModules.h"

#include <map>
#include <utility>

#include "engine/platform/Files.h"

namespace {

using Build = std::function<ModuleRoot(std::string)>;

// A static inside a function exists from its first use on, so CodeModule objects in other source
// files can register before main, in whatever order they are initialised.
std::map<std::string, Build>& builders() {
  static std::map<std::string, Build> known;
  return known;
}

ModuleRoot build(const std::string& file, std::string content) {
  // The key is the file name without folder and last extension, so "fonts/EmbedMyFont.bin" finds
  // "EmbedMyFont".
  const auto builder = builders().find(std::filesystem::path(file).stem());
  return builder == builders().end() ? nullptr : builder->second(std::move(content));
}

}  // namespace

CodeModule::CodeModule(const char* name, Build build) { builders()[name] = std::move(build); }

// second_ may copy first_ because first_ is declared, and so initialised, before it.
ModuleFileLoader::ModuleFileLoader(std::string file, std::filesystem::path first,
                                   std::filesystem::path second)
    : file_(std::move(file)),
      first_(std::move(first)),
      second_(second.empty() ? first_ : std::move(second)) {}

// A patch that is just being written may be whole the second time.
void ModuleFileLoader::doLoad(const std::function<void(const ModuleRoot&)>& built) {
  for (const auto* folder : {&first_, &second_, &first_, &second_}) {
    std::optional<std::string> content = fetch(*folder, file_);
    // Only missing content leads to the next folder. The first content found settles the matter,
    // even if its root comes out null; then built is not called.
    if (!content) continue;
    root_ = build(file_, std::move(*content));
    if (root_ && built) built(root_);
    return;
  }
}

std::optional<std::string> ModuleFileLoader::fetch(const std::filesystem::path& folder,
                                                   const std::string& file) {
  return readFileIn(folder, file);
}
