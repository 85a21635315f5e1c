#pragma once
#include <string>

// "Zúsānlǐ" becomes "Zusanli".
std::string WithoutTones(const std::string& pinyin);

// "Zúsānlǐ" becomes "zu2san1li3", which speech programs read.
std::string WithNumbers(const std::string& pinyin);
