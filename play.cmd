@echo off
rem Builds the game on Windows if anything has changed, then starts it. play --help lists the options.
setlocal
set DOTNET_CLI_TELEMETRY_OPTOUT=1
dotnet --list-sdks 2>nul | findstr /b "1[0-9]\." >nul
if errorlevel 1 (
    echo The .NET 10 SDK is missing: install it from https://dot.net
    pause
    exit /b 1
)
echo Starting... The first time takes a minute or two.
rem Until a build has succeeded, each one starts from scratch: an interrupted build leaves incomplete files that look finished
if not exist "%~dp0.play\built-by-cmd" (
    for /d %%p in ("%~dp0src\*") do for %%f in (bin obj) do rd /s /q "%%p\%%f" 2>nul
    dotnet build "%~dp0src\Desktop" -c Release -v q --nologo --property:TreatWarningsAsErrors=false
    if errorlevel 1 (
        pause
        exit /b 1
    )
    md "%~dp0.play\built-by-cmd" 2>nul
)
dotnet run --project "%~dp0src\Desktop" -c Release --property:TreatWarningsAsErrors=false -- %*
if not %errorlevel%==0 pause
