#pragma once

#include "Platform/Language/LanguageGroup.h"

namespace Velmora::PageObjects {

// How the letters of a script stand in their row and what they look like. Lengths are in heights of the small letters,
// except for the first.
struct CScript {
    double WidestLetterGap = 1.2; // between letters of a row, in heights of the higher one
    double MarksAbove = 0.8;      // how far marks may stand above the small letters
    double MarksBelow = 0.5;      // and below the base line
    double Tolerance = 0.17;      // by which letters miss the base line
    double LongestTail = 0.75;    // below the base line
    double Strokes = 1;           // crossed by a line through a letter, compared with Latin ones
    double HighestTop = 1;        // of a letter, above the small ones
    double LowestTop = 0.5;       // and below their top: in a row of capitals or figures the band is theirs
    bool JoinsLetters = false;    // in print, too
};

inline CScript GetScript(int languageGroup)
{
    // Square characters fill the whole height of the row, and marks take the place of one.
    if (Glossaro::IsHieroglyphicLanguageGroup(languageGroup))
        return {1.6, 0.2, 0.2, 0.3, 0.75, 2.5};
    // Letters run together or pile up, and have no common height: the band may be that of the low or of the high ones.
    if (Glossaro::IsHardToReadLanguageGroup(languageGroup))
        return {.Tolerance = 0.5, .LongestTail = 1.5, .HighestTop = 1.6, .LowestTop = 0.7, .JoinsLetters = true};
    return {};
}

}
