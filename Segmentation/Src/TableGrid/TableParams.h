#pragma once

#include "Platform/Document/Recognizer.h"
#include "TableGrid/Structure/TableStructure.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// The table area that is analysed, as all see it who judge its possible structures.
struct CTableStructuresComparatorCommonParams {
    CPagePtr Page;
    Vtl::CPtr<Corvaine::IRecognizer> Recognizer;
    CSRect TableRect;
    Vtl::CPtr<const CLineFragments> Lines; // built for table analysis; they may reach beyond the area
    int AverageLineHeight = -1;            // in pixels, across the lines; -1: no text
    int KernelHeight = -1;                 // the usual one of the words; -1: unknown
    bool AllowAnyCellShape = false;        // for scripts whose texts have unusual ones
    bool IsAggressive = false;             // rather a table too many than one too few
    bool IsSingleTableMode = false;        // the area is known to be one table, and worth a thorough analysis

    const CPageContent& GetContent() const { return *Page->GetContent(); }
    int GetResolution() const { return GetContent().GetResolution(); }
    int GetLanguageGroup() const { return Page->GetLanguageInfo()->GetLanguageGroup(); }
    bool IsSourceText() const { return Page->GetLanguageInfo()->TextType == Corvaine::TT_Source; }
    // The height by which small distances are judged.
    int GetTextSize() const { return IsSourceText() && KernelHeight != -1 ? KernelHeight : AverageLineHeight; }
};

// The same with what is needed to make structures.
struct CTableStructuresGeneratorsCommonParams : CTableStructuresComparatorCommonParams {
    CSplitPoints HorzSplitPoints, VertSplitPoints; // all candidates, borders among them
    CPictureStripes PictureStripes;
    bool HasTextureArea = false; // a textured ground meets the table

    const CSplitPoints& GetSplitPoints(bool isVertical) const { return isVertical ? VertSplitPoints : HorzSplitPoints; }
};

}
