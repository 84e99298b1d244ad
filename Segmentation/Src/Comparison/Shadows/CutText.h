#pragma once

#include "Comparison/Shadows/ShadowCut.h"
#include "Comparison/Shadows/TextJudge.h"
#include "FoundLayout/FoundTableBlock.h"

// Blocks of text and tables that the shadow reading has cut through or cut off. Above 0: what it dropped is noise.

namespace Velmora {

bool IsVerticalText(const CFoundTextBlock& text);

// The region is a part of the block, on the page.
int ScoreTextAsNoise(
    const CShadowCut& cut, const CTextJudge& judge, const Image::IRegion& region, const CFoundTextBlock& text);

int ScoreCutText(
    const CShadowCut& cut, const CTextJudge& judge, const CFoundTextBlock& text, const Image::IRegion& dropped);
int ScoreCutTable(
    const CShadowCut& cut, const CTextJudge& judge, const CFoundTableBlock& table, const Image::IRegion& dropped);

// The separators of one direction that the cut has dropped wholly or in part.
CSeparatorVariants CollectDroppedSeparators(
    const CShadowCut& cut, const Image::IRegion& dropped, bool isVertical, CSeparatorKinds kinds);

}
