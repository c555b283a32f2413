using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;

namespace Kelvara.Server;

/// <summary>The SQLite file and everything that writes to it. A write is on the disk when its method returns.</summary>
public sealed class Database : IDisposable
{
    const string Schema = """
        PRAGMA journal_mode = WAL;
        CREATE TABLE IF NOT EXISTS players (uid TEXT PRIMARY KEY, name TEXT NOT NULL, flag TEXT) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS boards (
            id INTEGER PRIMARY KEY, month TEXT NOT NULL, trimmed_version TEXT NOT NULL, total INTEGER NOT NULL DEFAULT 0,
            UNIQUE (month, trimmed_version));
        CREATE TABLE IF NOT EXISTS runs (
            id INTEGER PRIMARY KEY, match_id TEXT NOT NULL UNIQUE, board INTEGER NOT NULL, player TEXT NOT NULL,
            endless_time REAL NOT NULL, kills INTEGER NOT NULL, gold REAL NOT NULL, damage REAL NOT NULL,
            created_at TEXT NOT NULL, report TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS runs_by_endless_time ON runs (board, endless_time DESC);
        CREATE INDEX IF NOT EXISTS runs_by_kills ON runs (board, kills DESC);
        CREATE INDEX IF NOT EXISTS runs_by_gold ON runs (board, gold DESC);
        CREATE INDEX IF NOT EXISTS runs_by_damage ON runs (board, damage DESC);
        CREATE INDEX IF NOT EXISTS runs_by_player ON runs (board, player, endless_time, kills, gold, damage);
        CREATE TABLE IF NOT EXISTS sessions (
            kind TEXT NOT NULL, hash TEXT NOT NULL, created_at TEXT NOT NULL, report TEXT NOT NULL, PRIMARY KEY (kind, hash));
        CREATE TABLE IF NOT EXISTS redemptions (
            code TEXT NOT NULL, player TEXT NOT NULL, created_at TEXT NOT NULL, attempt TEXT, PRIMARY KEY (code, player)) WITHOUT ROWID;
        """;

    readonly string connectionString;
    readonly SqliteConnection writer;
    readonly Lock writing = new();

    public Database(string path)
    {
        connectionString = new SqliteConnectionStringBuilder { DataSource = path }.ToString();
        try
        {
            writer = Open();
            writer.Execute("PRAGMA synchronous = FULL;" + Schema);
            // The first databases have no attempts.
            bool hasAttempts = writer.Scalar("SELECT 1 FROM pragma_table_info('redemptions') WHERE name = 'attempt'") != null;
            if (!hasAttempts) writer.Execute("ALTER TABLE redemptions ADD COLUMN attempt TEXT");
        }
        catch (SqliteException e)
        {
            throw new InvalidDataException($"{path} cannot be read: {e.Message}", e);
        }
    }

    /// <summary>A connection from the pool. Readers do not wait for the writer.</summary>
    public SqliteConnection Open()
    {
        var connection = new SqliteConnection(connectionString);
        connection.Open();
        return connection;
    }

    public void Dispose()
    {
        writer.Dispose();
        SqliteConnection.ClearPool(writer);
    }

    /// <summary>A won run may go on endlessly and is then reported again: its row gets the final scores. Any other repeat changes nothing.</summary>
    internal void AddRun(RunReport run, string month, string report)
    {
        lock (writing)
        {
            using var transaction = writer.BeginTransaction();
            if (writer.Scalar("SELECT 1 FROM runs WHERE match_id = $1", run.MatchId) != null)
            {
                writer.Execute("""
                    UPDATE runs SET endless_time = $3, kills = $4, gold = $5, damage = $6, report = $7
                    WHERE match_id = $1 AND player = $2 AND endless_time < $3
                    """, run.MatchId, run.PlayerUid, run.EndlessTime, run.EnemiesKill, run.TotalGold, run.DamageReceived, report);
                transaction.Commit();
                return;
            }

            // Only a rename changes a known player: a run that is sent late may carry an old name.
            writer.Execute("INSERT OR IGNORE INTO players VALUES ($1, $2, $3)", run.PlayerUid, run.PlayerName, run.NationalFlag);
            object? board = writer.Scalar("""
                INSERT INTO boards (month, trimmed_version, total) VALUES ($1, $2, 1)
                ON CONFLICT DO UPDATE SET total = total + 1 RETURNING id
                """, month, Fields.TrimVersion(run.Version!));
            writer.Execute("""
                INSERT INTO runs (match_id, board, player, endless_time, kills, gold, damage, created_at, report)
                VALUES ($1, $2, $3, $4, $5, $6, $7, $8, $9)
                """, run.MatchId, board, run.PlayerUid, run.EndlessTime, run.EnemiesKill, run.TotalGold, run.DamageReceived, Utc.NowText, report);
            transaction.Commit();
        }
    }

    /// <summary>Casual runs of one save share a match id, so only a report that is the same to the letter counts as a repeat.</summary>
    internal void AddSession(string kind, string report)
    {
        string hash = Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(report)));
        lock (writing) writer.Execute("INSERT OR IGNORE INTO sessions VALUES ($1, $2, $3, $4)", kind, hash, Utc.NowText, report);
    }

    /// <summary>An empty flag keeps the old one.</summary>
    internal void Rename(string uid, string name, string? flag)
    {
        lock (writing)
        {
            writer.Execute("""
                INSERT INTO players VALUES ($1, $2, nullif($3, ''))
                ON CONFLICT DO UPDATE SET name = excluded.name, flag = coalesce(excluded.flag, flag)
                """, uid, name, flag);
        }
    }

    /// <summary>True the first time that this player brings this code, and when that attempt is repeated because its answer was lost.</summary>
    internal bool TryRedeem(string code, string uid, string? attempt)
    {
        lock (writing)
        {
            return writer.Execute("INSERT OR IGNORE INTO redemptions VALUES ($1, $2, $3, $4)", code, uid, Utc.NowText, attempt) == 1
                || writer.Scalar("SELECT 1 FROM redemptions WHERE code = $1 AND player = $2 AND attempt = $3", code, uid, attempt) != null;
        }
    }
}
