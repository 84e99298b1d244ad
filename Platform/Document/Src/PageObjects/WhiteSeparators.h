#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Objects/PageContent.h"

namespace Velmora::PageObjects {

// White gaps between columns of horizontal text, at least minHeight text heights high. Blockers are what no gap may
// run through. Vertical text: the same with isVertical, for gaps between columns of characters. Where the rules of a
// table part its columns, single rows make no gaps.
Vtl::CPtr<CWhiteSeparators> FindWhiteSeparators(const CLines& lines, const CObstacles& blockers, int textHeight,
    const Vtl::rational& minHeight, bool isVertical, const CObstacles& rulesBetweenColumns = {});

// Finds those of a page that has all its other black objects. None reaches up out of the head of a table.
void AddWhiteSeparators(bool isVerticalText, const Vtl::CArray<CSRect>& tableHeads, CPageContent& content);

}
