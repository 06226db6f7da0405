#include "game/core/Resources.h"

#include <list>
#include <map>
#include <pugixml.hpp>
#include <set>

#include "engine/platform/Files.h"
#include "engine/platform/Log.h"
#include "engine/platform/Network.h"
#include "engine/platform/StepTime.h"
#include "engine/render/TextureReader.h"
#include "engine/scene/Stage.h"
#include "game/core/LoadingPace.h"

namespace {

constexpr int TRIES = 5;
constexpr size_t UNKNOWN_WEIGHT = 5000;
constexpr float ART_SCALE = 2;             // our own pictures are painted at twice their logical size
constexpr size_t DECODED_AHEAD = 2 << 20;  // bytes of files: a decoded picture is many times as large
constexpr int DECODED_TOGETHER = 8;        // pictures; more threads than that hold up the one that draws

// Nobody knows what a server sends: a small file may hold a picture that fills the memory.
constexpr float LARGEST_FROM_AFAR = 2048;
constexpr milliseconds SLOW = 5s;  // an answer that holds up no other address any more

struct Entry {
  Resource row;
  bool loaded = false;
  size_t bytes = 0;
  std::string data;  // of texts and raw bytes
  Picture picture;
  std::shared_ptr<const Atlas> pack;
  std::weak_ptr<const TextureStrips> drawn;  // there as long as anybody shows it, or a part of it
};

struct Request {
  std::vector<std::string> names;
  Callback<const std::vector<std::string>&> loaded;
};

struct Job {
  std::string name;
  int tries = 0;
  std::optional<double> asked = {};      // a server, at that time, whose answer is awaited
  std::optional<TextureReader> picture;  // that is being read
};

milliseconds pace = ON_SCREEN;  // of each step, at most, unless paceLoading() says otherwise
std::map<std::string, Entry, std::less<>> entries;
std::vector<Request> requests;
std::list<Job> queue;
std::set<std::string, std::less<>> failed;  // since the last request for it

Entry* find(std::string_view name) {
  auto known = entries.find(name);
  return known == entries.end() ? nullptr : &known->second;
}

const Entry* loadedEntry(std::string_view name) {
  const Entry* entry = find(name);
  if (entry && entry->loaded) return entry;
  if (!failed.contains(name)) trace("not loaded: " + std::string(name));  // a failure was traced already
  return nullptr;
}

bool isRemote(const Resource& row) { return isAddress(row.source); }

bool isPicture(const Resource& row) {
  return row.type == ResourceType::Img || row.type == ResourceType::Pack;
}

// What counts is a pack's picture: its description is small.
std::optional<std::filesystem::path> mainFile(const Resource& row) {
  return row.type == ResourceType::Pack ? findFile(row.source + ".png", row.source + ".xml")
                                        : findFile(row.source);
}

size_t sizeOf(const Resource& row) {
  auto file = isRemote(row) ? std::nullopt : mainFile(row);
  std::error_code unknown;
  auto size = file ? std::filesystem::file_size(*file, unknown) : 0;
  return unknown ? 0 : size;
}

std::string descriptionOf(const Resource& pack) {
  return readFile(pack.source + ".xml", pack.source + ".png").value_or("");
}

bool show(Entry& entry, const std::shared_ptr<const TextureStrips>& strips) {
  if (!strips) return false;
  entry.drawn = strips;
  if (entry.row.type == ResourceType::Pack) {
    const std::string grids = readFile(entry.row.source + "Base.xml", entry.row.source + ".png").value_or("");
    entry.pack = Atlas::read(descriptionOf(entry.row), strips, grids);
    return entry.pack != nullptr;
  }
  entry.picture = Picture({strips, strips->front().texture.get()});
  return true;
}

// Tells every request whose names have all been loaded or given up.
void answerRequests() {
  for (size_t i = 0; i < requests.size();) {
    auto pending = [](const std::string& name) { return !isLoaded(name) && !failed.contains(name); };
    if (std::any_of(requests[i].names.begin(), requests[i].names.end(), pending)) {
      ++i;
      continue;
    }
    Request done = std::move(requests[i]);
    requests.erase(requests.begin() + static_cast<std::ptrdiff_t>(i));
    std::erase_if(done.names, [](const std::string& name) { return isLoaded(name); });
    done.loaded(done.names);
    i = 0;  // it may have asked for more
  }
}

// Once: it is tried again, or over.
void finish(Job& job, bool good) {
  if (!good && ++job.tries < TRIES) return;
  std::string name = job.name;
  queue.remove_if([&](const Job& each) { return &each == &job; });
  if (Entry* entry = find(name)) entry->loaded = good;
  if (!good) {
    trace("cannot be loaded: " + name);
    failed.insert(name);
  }
  answerRequests();
}

void giveUp(Job& job) {
  job.tries = TRIES;
  finish(job, false);
}

bool isWhole(const Entry& entry) {
  return !entry.row.source.ends_with(".xml") ||
         pugi::xml_document().load_buffer(entry.data.data(), entry.data.size());
}

// Texts at once; a picture's file is read where it is decoded.
void take(Job& job, Entry& entry, std::function<std::string()> file) {
  if (entry.row.type == ResourceType::Txt || entry.row.type == ResourceType::Bin) {
    entry.data = file();
    return finish(job, isWhole(entry));
  }
  TextureReader::Source source{std::move(file), entry.bytes, isRemote(entry.row) ? 1 : ART_SCALE};
  if (entry.row.type == ResourceType::Pack) {
    const std::string xml = descriptionOf(entry.row);
    source.isMultiplied = xml.find("colours=\"multiplied\"") != std::string::npos;  // with light in it
    source.cuts = Atlas::cuts(xml);
  }
  job.picture.emplace(std::move(source));
}

bool mayBeDecoded(const std::string& file) {
  const std::optional<Size> size = sizeInHead(file);
  return size && std::max(size->width, size->height) <= LARGEST_FROM_AFAR;
}

// Only one that is in trouble is asked again: silence costs a quarter of a minute each time.
void askServer(Job& job, Entry& entry) {
  job.asked = stage().steadyClock().now();
  httpGet(stage(), entry.row.source, [&job, &entry](const HttpAnswer& answer) {
    job.asked.reset();
    if (answer.status >= 500) return finish(job, false);
    if (!answer.good() || (isPicture(entry.row) && !mayBeDecoded(answer.body))) return giveUp(job);
    entry.bytes = answer.body.size();
    take(job, entry, [body = answer.body] { return body; });
  });
}

bool beginToRead(Job& job, Entry& entry) {
  const auto file = mainFile(entry.row);
  if (file) take(job, entry, [path = *file] { return readWhole(path).value_or(""); });
  return file.has_value();
}

void begin(Job& job, Entry* entry) {
  if (!entry) return finish(job, false);
  if (isRemote(entry->row)) return askServer(job, *entry);
  if (isPicture(entry->row) && !entry->drawn.expired()) return finish(job, show(*entry, entry->drawn.lock()));
  if (!beginToRead(job, *entry)) finish(job, false);
}

void goOn(Job& job, std::chrono::steady_clock::time_point enough) {
  Entry* entry = find(job.name);
  if (!job.picture) return begin(job, entry);
  if (!job.picture->workUntil(enough)) return;
  const auto strips = job.picture->strips();
  job.picture.reset();
  finish(job, show(*entry, strips));
}

// Threads of their own decode the next pictures while the first goes to the graphics side.
void decodeAhead() {
  size_t bytes = 0;
  int pictures = 0;
  for (auto job = queue.begin(); job != queue.end() && bytes < DECODED_AHEAD && pictures < DECODED_TOGETHER;
       ++job) {
    Entry* entry = find(job->name);
    if (!entry || !isPicture(entry->row) || isRemote(entry->row) || !entry->drawn.expired()) continue;
    if (!job->picture) beginToRead(*job, *entry);  // one that is missing is given up in its turn
    bytes += entry->bytes;
    ++pictures;
  }
}

// Servers are asked one after the other, too.
bool canGoOn(const Job& job) {
  const auto holdsUp = [now = stage().steadyClock().now()](const Job& each) {
    return each.asked && now - *each.asked < static_cast<double>(SLOW.count());
  };
  if (job.asked) return false;
  const Entry* entry = find(job.name);
  return job.picture || !entry || !isRemote(entry->row) || std::ranges::none_of(queue, holdsUp);
}

// One after the other; only a server's answer holds up no file. False when nothing is left to do.
bool workUntil(std::chrono::steady_clock::time_point enough) {
  while (std::chrono::steady_clock::now() < enough) {
    decodeAhead();
    auto next = std::ranges::find_if(queue, canGoOn);
    if (next == queue.end()) return false;
    goOn(*next, enough);
  }
  return true;
}

// Where nobody looks, one step does the work of many.
void work() {
  const auto end = std::chrono::steady_clock::now() + pace;
  const auto share = [end] { return std::min(end, std::chrono::steady_clock::now() + ON_SCREEN); };
  while (workUntil(share()) && std::chrono::steady_clock::now() < end) nextStep();
}

void keepWorking() {
  static std::weak_ptr<const void> worksOn;  // a stage, of which a test has a new one each time
  if (!worksOn.expired()) return;
  worksOn = stage().life();
  queue.clear();
  requests.clear();
  stage().steadyClock().onFrame(stage(), work);
}

}  // namespace

void paceLoading(milliseconds ofEachStep) { pace = ofEachStep; }

bool isAddress(std::string_view source) {
  return source.starts_with("http://") || source.starts_with("https://");
}

std::string addResource(Resource resource) {
  std::string name = resource.name;
  if (Entry* known = find(name))
    std::ranges::move(resource.groups, std::back_inserter(known->row.groups));
  else
    entries.emplace(name, Entry{.row = std::move(resource)});
  return name;
}

std::string layout(const std::string& name) {
  return addResource({name, ResourceType::Txt, "ui/" + name + ".xml"});
}
std::string pack(const std::string& name) { return addResource({name, ResourceType::Pack, "uiRes/" + name}); }
std::string img(const std::string& name, const std::string& file) {
  return addResource({name, ResourceType::Img, file});
}

std::vector<std::string> resourcesOfGroup(std::string_view group) {
  std::vector<std::string> names;
  for (auto& [name, entry] : entries)
    if (std::find(entry.row.groups.begin(), entry.row.groups.end(), group) != entry.row.groups.end())
      names.push_back(name);
  return names;
}

void load(const Owner& owner, const std::vector<std::string>& names, Loaded loaded) {
  keepWorking();
  for (const std::string& name : names) {
    auto waits = [&](const Job& job) { return job.name == name; };
    if (isLoaded(name) || std::any_of(queue.begin(), queue.end(), waits)) continue;
    failed.erase(name);
    if (Entry* entry = find(name)) entry->bytes = sizeOf(entry->row);
    queue.emplace_back().name = name;
  }
  requests.push_back({names, {owner, std::move(loaded)}});
  decodeAhead();
  answerRequests();
}

// It is let go of also when the owner has ended meanwhile.
void borrowPicture(const Owner& owner, const std::string& name, std::function<void(const Picture&)> taken) {
  load(stage(), {name},
       [name, taken = Callback<const Picture&>(owner, std::move(taken))](const auto& missing) {
         taken(missing.empty() ? pictureOf(name) : Picture());
         release({name});
       });
}

float loadProgress(const std::vector<std::string>& names) {
  size_t done = 0, all = 0;
  for (const std::string& name : names) {
    const Entry* entry = find(name);
    if (!entry) continue;
    size_t known = std::max(entry->bytes, entry->row.weight), weight = known ? known : UNKNOWN_WEIGHT;
    all += weight;
    if (entry->loaded) done += weight;
  }
  return all ? static_cast<float>(done) / static_cast<float>(all) : 0;
}

bool isLoaded(std::string_view name) {
  const Entry* entry = find(name);
  return entry && entry->loaded;
}

std::string_view textOf(std::string_view name) {
  const Entry* entry = loadedEntry(name);
  return entry ? std::string_view(entry->data) : std::string_view();
}

Picture pictureOf(std::string_view name) {
  const Entry* entry = loadedEntry(name);
  return entry ? entry->picture : Picture();
}

std::shared_ptr<const Atlas> packOf(std::string_view name) {
  // One that was let go of while somebody still draws it needs no more than its description.
  if (Entry* known = find(name); known && !known->loaded && !known->drawn.expired())
    known->loaded = show(*known, known->drawn.lock());
  const Entry* entry = loadedEntry(name);
  return entry ? entry->pack : nullptr;
}

void release(const std::vector<std::string>& names) {
  for (const std::string& name : names) {
    auto awaits = [&](const Request& request) { return std::ranges::count(request.names, name) > 0; };
    Entry* entry = find(name);
    if (!entry || std::ranges::any_of(requests, awaits)) continue;
    entry->loaded = false;
    entry->data.clear();
    entry->picture = {};
    entry->pack.reset();
  }
}
