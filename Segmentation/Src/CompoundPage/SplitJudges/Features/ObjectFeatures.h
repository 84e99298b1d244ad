#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

// What a split does to the things in its area: tables, pictures, inverted zones and boxes.

namespace Velmora::SplitFeatures {

// The share of the area's contents that pictures take up.
double GetPicturesShare(const CJudgedArea& area, const CPageSplit& split);
// Framed on all four sides, and wholly in the area.
int CountClosedBoxes(const CJudgedArea& area, const CPageSplit& split);

// Whether boxes lie on both sides of the cut.
bool PartsBoxes(const CJudgedArea& area, const CPageSimpleSplit& split);
// Whether the cut runs between photographs of one row, or parts the row, with its captions, from the text that ends the
// gap between them.
bool PartsPhotosSideBySide(const CJudgedArea& area, const CPageSimpleSplit& split);

// Of horizontal splits: whether they run just above or below something.
bool RunsAlongInvertedZone(const CJudgedArea& area, const CPageSimpleSplit& split);
bool RunsAlongTable(const CJudgedArea& area, const CPageSimpleSplit& split);
// In text heights; -1: there is no box.
double GetDistanceToBox(const CJudgedArea& area, const CPageSimpleSplit& split);

// Of vertical splits: whether they run just beside it.
bool RunsAlongRuledTable(const CJudgedArea& area, const CPageSimpleSplit& split);
// An inverted zone nearly as high as the gap has its side there.
bool RunsAlongSideOfInvertedZone(const CJudgedArea& area, const CPageSimpleSplit& split);

}
