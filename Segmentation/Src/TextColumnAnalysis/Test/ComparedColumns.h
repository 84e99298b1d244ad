#pragma once

#include "Conflicts/Test/Rivals.h"
#include "Text/Test/TextLines.h"
#include "TextColumnAnalysis/Comparators/ColumnsPair.h"
#include "TextColumnAnalysis/Test/ReadColumn.h"

// Readings of a text column, made of objects that no engine has found.

namespace Test {

using CObjects = std::vector<CObjectPtr>;

inline Vtl::CPtr<Velmora::CTextColumnDocumentModelObject> MakeColumn(
    const Velmora::CPagePtr& page, const CObjects& objects, int quality = 1024)
{
    const auto column = Velmora::CTextColumnDocumentModelObject::Create(page);
    for (const CObjectPtr& object : objects)
        column->AddObject(object);
    column->Fill();
    column->SetQuality(Velmora::CQuality(quality));
    return column;
}

// The whole page as a column under analysis. Without lines they are those of the page.
inline std::unique_ptr<const Velmora::CColumnContext> MakeColumnContext(
    const Vtl::CPtr<Corvaine::IPageObjects>& page, const Velmora::CLineObjects& lines = {})
{
    using namespace Velmora;
    CExtractedLines initialLines;
    initialLines.Lines = lines;
    return std::make_unique<const CColumnContext>(
        DescribeColumn(page), AllArcKinds, lines.empty() ? nullptr : &initialLines);
}

}
