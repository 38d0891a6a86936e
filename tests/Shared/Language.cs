using System.Globalization;
using System.Runtime.CompilerServices;

namespace Hitline.Tests;

/// <summary>Numbers and texts of tests are English, whatever the computer speaks.</summary>
static class Language
{
    [ModuleInitializer]
    public static void Set() =>
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = CultureInfo.InvariantCulture;
}
