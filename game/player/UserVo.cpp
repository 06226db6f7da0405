/*
 * Turns the player's data into what screens show: pictures by sex, where an empty one gets the
 * man's, and gold and coins as short texts that share one digit setting.
 */
#include "game/player/UserVo.h"

#include "game/core/Format.h"

namespace {

constexpr int SHOWN_DIGITS = 6;

}  // namespace

std::string faceOf(std::string_view sex) { return sex == "w" ? "Face_WZhanShi.png" : "Face_MZhanShi.png"; }

std::string UserVo::faceImgRes() const { return faceOf(sex); }
std::string UserVo::bodyImgRes() const { return sex == "w" ? "role2.png" : "role1.png"; }
std::string UserVo::getGold() const { return getAb(goldCoin, SHOWN_DIGITS); }
std::string UserVo::getCoin() const { return getAb(coin, SHOWN_DIGITS); }
