#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

// A package is a file of assets. What can be done with them is part of the program, registered under the
// package's name, since no code ever comes from a file:
//   const CodeModule embedMyFont{"EmbedMyFont", openFont};
using ModuleRoot = std::shared_ptr<void>;  // what was built; null: it could not be

struct CodeModule {
  CodeModule(const char* name, std::function<ModuleRoot(std::string content)> build);
};

// Loads one package, from the first folder that has it. When it fails nobody hears of it, and the game goes
// on without.
class ModuleFileLoader {
 public:
  ModuleFileLoader(std::string file, std::filesystem::path first, std::filesystem::path second = {});
  virtual ~ModuleFileLoader() = default;

  void doLoad(const std::function<void(const ModuleRoot&)>& built);
  const ModuleRoot& moduleRoot() const { return root_; }

 protected:
  virtual std::optional<std::string> fetch(const std::filesystem::path& folder, const std::string& file);

 private:
  std::string file_;
  std::filesystem::path first_, second_;
  ModuleRoot root_;
};
