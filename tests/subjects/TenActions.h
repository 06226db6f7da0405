#pragma once

// A fight that holds most of what can happen: runs, blows, anger, a state, poison, a critical hit, a dodge, a
// strike before the other's, two falls. The player is 玄德, and fights at a point of the campaign.
inline constexpr auto TEN_ACTIONS = R"({"bt":1,"mN":"玄德,m,10","eN":"20002","fv":"0,0","cl":"0:0",
"mH":[{"id":10,"hp":1000,"mhp":1000,"pos":1},{"id":23,"hp":800,"mhp":800,"pos":4,"rg":1}],
"eH":[{"id":1007,"hp":900,"mhp":900,"pos":1},{"id":1008,"hp":700,"mhp":700,"pos":5}],
"bRe":[
{"rd":1,"sd":1,"aid":1,"rg":1,"atk":[{"did":1,"sId":110,"sRe":[{"pos":1,"sd":2,"t":2,"hp":"-300"}]}]},
{"rd":1,"sd":2,"aid":1,"atk":[{"did":1,"sId":1900,"sRe":[{"pos":1,"sd":1,"t":2,"hp":"-200"}]}]},
{"rd":1,"sd":1,"aid":4,"atk":[{"did":5,"sId":123,"sRe":[{"pos":5,"sd":2,"t":2,"hp":"-250"}]}]},
{"rd":1,"sd":2,"aid":5,"atk":[{"did":4,"sId":1900,"sRe":[{"pos":4,"sd":1,"t":2,"hp":"-150"}],"sEx":[{"pos":4,"sd":1,"t":2,"bId":117,"rd":2}]}]},
{"rd":2,"sd":1,"aid":1,"rg":1,"atk":[{"did":1,"sId":110,"sRe":[{"pos":1,"sd":2,"t":2,"hp":"-300","sts":4}]}]},
{"rd":2,"sd":2,"aid":1,"atk":[{"did":1,"sId":1900,"sRe":[{"pos":1,"sd":1,"t":2,"sts":1}]}]},
{"rd":2,"sd":1,"aid":4,"poi":-50,"rg":-1,"atk":[{"did":5,"sId":123,"sRe":[{"pos":5,"sd":2,"t":2,"hp":"-250"}]}]},
{"rd":2,"sd":2,"aid":5,"atk":[{"did":4,"sId":1900,"sRe":[{"pos":4,"sd":1,"t":2,"hp":"-150"}]}],"ste":[{"did":5,"sId":1900,"sRe":[{"pos":5,"sd":2,"t":2,"hp":"-50"}]}]},
{"rd":3,"sd":1,"aid":1,"rg":1,"atk":[{"did":1,"sId":110,"sRe":[{"pos":1,"sd":2,"t":2,"hp":"-300"}]}]},
{"rd":3,"sd":1,"aid":4,"poi":-50,"atk":[{"did":5,"sId":123,"sRe":[{"pos":5,"sd":2,"t":2,"hp":"-200"}]}]}],
"mHRe":[{"id":10,"hp":800,"mhp":1000,"pos":1,"rg":3},{"id":23,"hp":400,"mhp":800,"pos":4}],
"eHRe":[]})";
