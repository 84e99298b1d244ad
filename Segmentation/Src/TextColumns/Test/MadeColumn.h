#pragma once

#include "Text/Test/TextLines.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Test {

// A filled column, whose lines are one paragraph of its body text; it covers its rectangle.
inline Vtl::CPtr<Velmora::CTextColumnDocumentModelObject> MakeColumn(const Velmora::CPagePtr& page,
    const Vtl::CArray<CSRect>& lines, Velmora::TTextAlignment alignment = Velmora::TA_Left)
{
    const auto paragraph = MakeParagraph(MakeLines(*page, lines), alignment);
    paragraph->SetOrigin(Velmora::TParagraphOrigin::Body);
    const auto column = Velmora::CTextColumnDocumentModelObject::Create(page);
    column->AddObject(paragraph);
    column->Fill();
    column->SetRegion(Image::CreateRegion(column->GetRect()));
    return column;
}

}
