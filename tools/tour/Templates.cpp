// One picture for each template that the parts of the screens are painted from, and some of the shared icons.

#include <algorithm>

#include "engine/platform/Files.h"
#include "game/core/Resources.h"
#include "game/core/Split.h"
#include "game/ui/DisplayImageLoader.h"
#include "tools/tour/Catalogue.h"

namespace {

struct Sample {
  std::string name, pack, part;
};

// Takes tab-separated rows of pack, part and name: "UIResCommon, img_a, frame" gives the sample
// "frame". Rows with fewer than three cells, without a name, or with a pack that does not begin
// with UIRes are passed over, the heading among them. A file that cannot be read counts as empty.
// The cells are views into the local table, hence the copies into strings.
std::vector<Sample> samplesOf(const std::string& file) {
  std::vector<Sample> samples;
  const std::string table = readFile(file).value_or("");
  for (std::string_view line : split(table, '\n')) {
    auto cells = split(line, '\t');
    bool isPart =
        cells.size() > 2 && !cells[2].empty() && cells[0] != "pack" && cells[0].starts_with("UIRes");
    if (isPart) samples.push_back({std::string(cells[2]), std::string(cells[0]), std::string(cells[1])});
  }
  return samples;
}

// Sorting brings equal names together, which unique() needs. As the sort is stable, the first of
// the files listed wins: a name found in both common and battle keeps the sample from common.
std::vector<Sample> oneOfEach() {
  std::vector<Sample> all;
  for (const char* subject :
       {"common", "main", "heroes", "items", "battle", "modes", "people", "start", "welfare"})
    for (Sample& sample : samplesOf("art/parts/" + std::string(subject) + ".tsv"))
      all.push_back(std::move(sample));
  std::ranges::stable_sort(all, {}, &Sample::name);
  auto repeated = std::ranges::unique(all, {}, &Sample::name);
  all.erase(repeated.begin(), repeated.end());
  return all;
}

// Here at.x is the middle of the cell and at.y its top.
void show(Catalogue& sheet, const Sample& sample, Point at) {
  constexpr Size ROOM{72, 56};
  auto picture = makePicture(sample.part, sample.pack);
  // Shrinks to fit but does not enlarge, because of the 1. A picture of 144 by 56 gets min(1, 0.5,
  // 1) = 0.5 and becomes 72 by 28.
  float scale = std::min({1.f, ROOM.width / picture->width(), ROOM.height / picture->height()});
  picture->scale(scale);
  // Worked out after scaling, since it counts on width() and height() following the scale, and
  // before the picture is moved into the sheet.
  Point corner{at.x - picture->width() / 2, at.y + (ROOM.height - picture->height()) / 2};
  sheet.put(std::move(picture), corner.x, corner.y);
  auto& name = sheet.put<Label>({at.x - 42, at.y + ROOM.height + 2}, sample.name,
                                TextStyle{.size = 9, .color = Catalogue::INK});
  name.align(Align::Center);
  name.width(84);
}

const TourPart templates(3, [](Tour& tour) {
  constexpr size_t COLUMNS = 9, ROWS = 5;
  auto samples = oneOfEach();
  // Each page takes 45 samples: 100 of them make pages from 0, 45 and 90, the last with ten.
  for (size_t first = 0, page = 1; first < samples.size(); first += COLUMNS * ROWS, ++page) {
    Catalogue& sheet = openCatalogue(tour, "图样");
    std::vector<std::string> packs;
    size_t end = std::min(samples.size(), first + COLUMNS * ROWS);
    // The packs of the whole page are loaded before the first picture is made from them; load()
    // waits for them and throws if one is missing.
    for (size_t i = first; i < end; ++i) packs.push_back(pack(samples[i].pack));
    tour.load(packs);
    for (size_t i = first; i < end; ++i) {
      size_t cell = i - first;
      // Cell 13 falls in column 4 of row 1, so it goes to x = 56 + 344 = 400 and y = 56 + 76 =
      // 132.
      show(sheet, samples[i],
           {56.f + 86.f * static_cast<float>(cell % COLUMNS),
            56.f + 76.f * static_cast<float>(cell / COLUMNS)});
    }
    tour.picture("003-templates-" + std::to_string(page));
    sheet.remove();
  }
});

const TourPart icons(3, [](Tour& tour) {
  constexpr int COLUMNS = 7;
  Catalogue& sheet = openCatalogue(tour, "图标");
  for (int i = 0;
       const char* icon :
       {"Face_GuanYu.png",   "Face_ZhangFei.png",     "Face_ZhaoYun.png",  "Face_MaChao.png",
        "Face_DiaoChan.png", "Face_LvBu.png",         "Face_CaoCao.png",   "Face_SunShangXiang.png",
        "SJ_hulu.jpg",       "SJ_chituzong.jpg",      "SJ_qixingdeng.jpg", "SJ_xuanwujia.jpg",
        "FB_BaiYuShan.png",  "FB_QingLongYanYue.png", "HF_JinHuFu.png",    "img_BS_Hong4.png",
        "Icon_GoldCoin.png", "Icon_Coin.png",         "JN_1908.png",       "JS_JN_1.png"}) {
    // Icon 8 falls in column 1 of row 1, at (158, 198).
    Point at{55.f + 103.f * static_cast<float>(i % COLUMNS), 80.f + 118.f * static_cast<float>(i / COLUMNS)};
    sheet.put<DisplayImageLoader>(at, icon, Size{72, 72});
    ++i;
  }
  tour.picture("003-icons");
  sheet.remove();
});

}  // namespace
