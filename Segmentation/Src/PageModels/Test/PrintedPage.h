#pragma once

#include "Context/DocumentModelContext.h"
#include "Models/DocumentModelGenerator.h"
#include "Rxyc/RxycPage.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/LanguageSettings.h"

// Pages as a page model gets them.

namespace Test {

// To analyse all of the page.
inline Velmora::CDocumentModelContext MakeContext(const Velmora::CPagePtr& page)
{
    Velmora::CDocumentModelContext context;
    context.PageObjects = page;
    context.SetRegion(page->GetIntermediateRegion());
    return context;
}

// Print of real letters.
inline Velmora::CDocumentModelContext MakeContext(const CCanvas& canvas, const char* language = "en")
{
    using namespace Velmora;
    CDocumentModelContext context =
        MakeContext(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite), InLanguage(language)));
    context.Recognizer = new Corvaine::IRecognizer;
    context.SetRxycPage(new CRxycPage(*context.GetRegion(), context.PageObjects));
    return context;
}

// All that the model has to offer for the page.
template<class TGenerator>
Velmora::CDocumentModelInstances Read(const Velmora::CDocumentModelContext& context)
{
    const Vtl::CPtr<Velmora::CDocumentModelGenerator> generator = new TGenerator;
    generator->Initialize(context);
    Velmora::CDocumentModelInstances instances;
    while (const auto instance = generator->GetNextInstanceAtLeast(Velmora::CQuality::WorstQuality))
        instances.Add(instance);
    return instances;
}

}
