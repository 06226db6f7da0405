#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

// Loads under the small loading view. Layouts among the names bring the packs that they are drawn from. When
// a file is lost for good the view goes, the player is told, and `done` hears false; the next load tries it
// again. What is optional may be lost, and so may packs from which the layouts take only what moves:
// stand-ins take their place.
void loadBehindView(Node& owner, const std::vector<std::string>& names,
                    std::function<void(bool complete)> done, const std::vector<std::string>& optional = {});
void loadQuietly(Node& owner, const std::vector<std::string>& names, std::function<void(bool complete)> done,
                 const std::vector<std::string>& optional = {});

// The one loading view that all loads share. It stands while somebody holds it.
std::shared_ptr<void> holdLoadingView();
