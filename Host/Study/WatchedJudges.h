#pragma once

#include "Platform/Classification/Classifier.h"

#include <map>
#include <string>
#include <vector>

// Notes what the analysis asks its judges, and lets them answer otherwise, to see what would become of the page.

namespace Study {

// What a judge is asked, and what it says: of a pair, whether the first is better.
struct CQuestion {
    std::string Judge;                   // family/name
    bool IsPair = false, IsRank = false; // a classifier of pairs; a regressor, whose lowest answer wins
    Velmora::CFeaturesSet Features;
    std::vector<double> Values;
    double Answer = 0; // of a classifier from 0 to 1024
    int Count = 0;     // how often it was asked
    int Order = 0;     // number of the first call: what is ranked against each other follows one another
};

class CWatchedJudges {
public:
    // Equal features get equal answers, and a pair turned round the opposite one: so they are one question.
    using TKey = unsigned long long;

    void Watch(); // takes the place of all judges by features, for the rest of the process

    std::map<TKey, CQuestion> Questions; // since the last time that they were cleared
    std::map<TKey, double> Orders;       // answers to give instead of their own

    // Hands an answer over, or what was ordered in its place.
    double Note(
        const std::string& judge, bool isPair, bool isRank, const Velmora::CObjectFeatures& features, double answer);

private:
    int callsCount = 0;
};

}
